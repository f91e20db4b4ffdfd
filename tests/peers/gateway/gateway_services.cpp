/*
 * Answers logins and hands the account back beside the payload, so that the gateway can tie the
 * connection to it; other requests get NOT_FOUND and no account.
 */
#include "peers/gateway/gateway_services.h"

namespace grindle {

GatewayAnswer TestUserService::Answer(const GatewayCall& call) {
    const auto request = FromBytes<BaseReq>(call.payload);
    BaseResp answer;
    answer.id = request->id;
    answer.type = request->type;
    answer.status = ReqRepStatus::NOT_FOUND;
    TestAccount* account = nullptr;
    if (request->type == ReqRepType::AllInOneLogin && request->reqAllInOneLogin) {
        const std::string& token = request->reqAllInOneLogin->ruvel;
        account = token.empty() ? &accounts_.Create() : accounts_.FindByToken(token);
        answer.status = account ? ReqRepStatus::OK : ReqRepStatus::FORBIDDEN;
        if (account) {
            // Comes before the copying below, which would otherwise hand out the ticket of the
            // previous login, or none for a new account.
            accounts_.LogIn(*account);
            RespAllInOneLogin& login = answer.respAllInOneLogin.Make();
            login.authenticationTicket = account->ticket;
            login.varnel = account->varnel;
            login.ruvel = account->ruvel;
        }
    }
    return {.payload = answer.ToBytes(), .account = account};
}

}  // namespace grindle
