using Duskroll.Engine.Interface;
using Duskroll.Server;
using Duskroll.Ui;

namespace Duskroll.Shell;

/// <summary>Says why nobody can play now, in two large words and one sentence, with at most one way on.</summary>
public partial class NoticeScreen(string caption) : Widget
{
    public string Headline { get => _headline.Text; set => _headline.Text = value; }

    public string Sentence { get => _sentence.Text; set => _sentence.Text = value; }

    /// <summary>What the button says. Empty for none.</summary>
    public string Action
    {
        get => _action.Text;
        set => (_action.Text, _action.Active) = (value, value != "");
    }

    public Action? Pressed { get; set; }

    /// <summary>Who writes for help is asked for this number.</summary>
    protected override void OnEnabled()
    {
        _number.Text = App.Env.PublicGUID;
        _wren.Model ??= new Wren().Object;
    }
}
