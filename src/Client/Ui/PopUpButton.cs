using Duskroll.Engine.Interface;

namespace Duskroll.Ui;

/// <summary>Lets the button on the same object close its popup, and then do what it is there for.</summary>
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
        button.Clicked -= Click;
        button.Clicked += Click;
    }

    private void Click()
    {
        _closeAction?.Invoke();
        _action?.Invoke();
    }
}
