#pragma once

#include <memory>
#include <type_traits>

#include "engine/container/container.h"
#include "foundation/signals/signal.h"

namespace grindle {

// What the app does when a signal is dispatched: log in, load a level, restart. Whoever dispatches
// the signal knows nothing of it; the scope decides what belongs together:
//
//     BindCommand<LoadLevelSignal, LoadLevelCommand>(scope);
//
// The command is made and injected by the first dispatch and lives as long as its scope. So its
// fields last from one execution to the next.
template <class... Args>
class SignalCommand : public Live {
  public:
    virtual void Execute(Args... args) = 0;
};

// A command that derives from this, too, is made anew for each dispatch.
struct SingleLifespanCommand {};

namespace detail {

// Listens to the signal for the command.
template <class Command, class... Args>
class CommandTrigger : public Live {
  public:
    explicit CommandTrigger(Container& scope) : scope_(scope) {}

    Command* Current() const { return command_.get(); }
    void Run(Args... args) {
        if (!command_) Make();
        // A command may dispatch its own signal, and that one's end must not be the end of this.
        const std::shared_ptr<Command> command = command_;
        command->Execute(args...);
        if constexpr (std::is_base_of_v<SingleLifespanCommand, Command>) command_ = nullptr;
    }

  private:
    // A command that cannot be injected is forgotten; the next dispatch tries again.
    void Make() {
        command_ = std::make_shared<Command>();
        try {
            scope_.Inject(*command_);
        } catch (...) {
            command_ = nullptr;
            throw;
        }
    }

    Container& scope_;
    std::shared_ptr<Command> command_;
};

template <class Command, class... Args>
void ListenTo(Signal<Args...>& signal, Container& scope) {
    using Trigger = CommandTrigger<Command, Args...>;
    scope.BindSingle<Trigger>([](Container& owner) { return std::make_unique<Trigger>(owner); });
    Trigger& trigger = scope.Get<Trigger>();
    scope.BindEach<Command>([&trigger](Container&) { return trigger.Current(); });
    signal.Add(Bind<&Trigger::Run>(&trigger));
}

}  // namespace detail

// Makes the signal a service of the scope, with the command as its first listener.
template <class SignalType, class Command>
void BindCommand(Container& scope) {
    scope.BindSingle<SignalType>();
    detail::ListenTo<Command>(scope.Get<SignalType>(), scope);
}

}  // namespace grindle
