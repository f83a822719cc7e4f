using Duskroll.Engine.Interface;
using Duskroll.Server;
using Duskroll.Ui;

namespace Duskroll.Shell;

/// <summary>Full-screen notice that says why the game can't be played now: a headline, a sentence and at most one button.</summary>
public partial class NoticeScreen(LocalizationKey caption) : Widget
{
    public string Headline { get => _headline.Text; set => _headline.Text = value; }

    public string Sentence { get => _sentence.Text; set => _sentence.Text = value; }

    /// <summary>Caption of the button; empty hides it.</summary>
    public string Action
    {
        get => _action.Text;
        set => (_action.Text, _action.Active) = (value, value != "");
    }

    public Action? Pressed { get; set; }

    /// <summary>Support asks for the public id. The language may have changed since the screen was created.</summary>
    protected override void OnEnabled()
    {
        (_caption.Text, _numberCaption.Text, _number.Text) = (caption, Texts.PlayerNumber, App.Env.PublicGUID);
        _wren.Model ??= new Wren().Object;
    }
}
