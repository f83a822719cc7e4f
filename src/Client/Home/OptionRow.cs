using Duskroll.Battle.View.Hud;
using Duskroll.Engine.Input;
using Duskroll.Engine.Interface;
using Duskroll.Server;
using Duskroll.Server.Windows;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Home;

/// <summary>One thing that can be changed: by a switch, or by a list that opens where there is a choice.</summary>
internal sealed class OptionRow : InfoRow
{
    private readonly Label? _value;
    private readonly Label? _time;
    private readonly Image? _arrow;

    public OptionRow(string icon, string title, Toggle toggle) : base(title, "", toggle) => Arrange(icon);

    /// <summary>With the key that switches it, too.</summary>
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

    /// <summary>What is chosen, for a server with the time to it; a press opens the others, if there are any.</summary>
    public void ShowChoice(string value, RegionPing? server, Action? choose)
    {
        (_value!.Text, Clicked, _arrow!.Active, _time!.Active) = (value, choose, choose != null, server != null);
        if (server != null)
            (_time.Text, _time.Color) = (RegionItem.TimeOf(server), RegionItem.ColorOf(server));
    }

    private void Arrange(string icon) => (Icon, Height) = (Icons.Get(icon), 72);
}
