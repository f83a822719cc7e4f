using Duskroll.Engine.Interface;
using Duskroll.Players;
using Duskroll.Ui.Widgets;

namespace Duskroll.Home;

/// The fuel at the head of its window. Faintly it shows what a way to more would bring, and a press tells whose the golden
/// places are.
public sealed class GasRefill : Button
{
    private static readonly ButtonStyle _plain = new(new(Color.Clear), Look.Ink);

    private readonly GasBar _bar = new() { Anchor = Anchor.TopLeft };
    private readonly Panel _tips = new(Look.MarkedPlate) { Anchor = Anchor.TopLeft, Position = new(0, -96), Size = new(860, 64), Active = false };
    private readonly Label _tipsText = new(Look.Body with { Size = 23 }) { Anchor = Anchor.Fill, Margins = new(22, 0), Align = Anchor.Left, Wraps = false };

    public GasRefill() : base(_plain)
    {
        _tips.Children = [_tipsText];
        Children = [_bar, _tips];
        Clicked = OnClickMoreEnergyCapacityTips;
    }

    /// How many cans more are shown, as if they were there.
    public int ToFill { set => _bar.ToFill = value; }

    /// Another press takes it away. Who has all places needs none.
    public void OnClickMoreEnergyCapacityTips()
    {
        if (App.UserProfile is not { IsFirstIapBonusReceived: false } profile)
            return;
        _tipsText.Text = profile is { Paying: true, IsNewFirstIapBonusAvailable: true } ? Texts.PlacesWait : Texts.PlacesOfBuyers;
        _tips.Active = !_tips.Active;
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        _tips.Active = false;
    }
}
