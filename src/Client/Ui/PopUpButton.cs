/*
 * Keeps a closing delegate and an action for the button on the same object, and runs both on a
 * click. Setup may come before or after OnStart, since both subscribe.
 */
using Duskroll.Engine.Interface;

namespace Duskroll.Ui;

/// <summary>Makes a button close its popup before it performs its action.</summary>
public class PopUpButton : Component
{
    private Action? _action;
    private Action? _closeAction;

    public virtual void Setup(PopUpButtonData? buttonData, Action? closeAction)
    {
        (_action, _closeAction) = (buttonData?.Action, closeAction);
        Listen();
    }

    protected override void OnStart() => Listen();

    private void Listen()
    {
        if (Get<Button>() is not { } button)
            return;
        // Listen can run several times; without this removal, one click would run the action once
        // per subscription.
        button.Clicked -= Click;
        button.Clicked += Click;
    }

    private void Click()
    {
        _closeAction?.Invoke();
        _action?.Invoke();
    }
}
