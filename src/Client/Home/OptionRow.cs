using Duskroll.Battle.View.Hud;
using Duskroll.Engine.Input;
using Duskroll.Engine.Interface;
using Duskroll.Server;
using Duskroll.Server.Windows;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Home;

/// <summary>One setting: with a toggle, or with a value that opens a list.</summary>
internal sealed class OptionRow : InfoRow
{
    private readonly Label? _value;
    private readonly Label? _time;
    private readonly Image? _arrow;

    public OptionRow(string icon, string title, Toggle toggle) : base(title, "", toggle) => Arrange(icon);

    /// <summary><paramref name="key"/> is the shortcut that is shown beside the toggle.</summary>
    public OptionRow(string icon, string title, Key key, Toggle toggle)
        : base(title, "", new KeyCap(key) { IgnoresLayout = false }, toggle) => Arrange(icon);

    public OptionRow(string icon, string title)
        : this(
            icon, title,
            new Label(Look.Strong with { Size = 21, Weight = 700 }) { Wraps = false },
            new Label(Look.Strong with { Weight = 700 }) { Wraps = false },
            MakeArrow())
    {
    }

    private OptionRow(string icon, string title, Label time, Label value, Image arrow) : base(title, "", time, value, arrow)
    {
        (_time, _value, _arrow) = (time, value, arrow);
        Arrange(icon);
    }

    /// <summary>Shows the current value, with the ping of a server. Null for <paramref name="choose"/> when there is no other
    /// choice.</summary>
    public void ShowChoice(string value, RegionPing? server, Action? choose)
    {
        (_value!.Text, Clicked, _arrow!.Active, _time!.Active) = (value, choose, choose != null, server != null);
        if (server != null)
            (_time.Text, _time.Color) = (RegionItem.TimeOf(server), RegionItem.ColorOf(server));
    }

    private void Arrange(string icon) => (Icon, Height) = (Icons.Get(icon), 72);
}
