using Duskroll.Engine.Interface;
using Duskroll.Players;
using Duskroll.Ui.Widgets;

namespace Duskroll.Fuel.Windows;

/// <summary>The fuel at the head of its window. Faintly it shows what a way to more would bring, and a press tells whose the golden
/// places are.</summary>
public sealed class GasRefill : Button
{
    private static readonly ButtonStyle _plain = new(new(Color.Clear), Look.Ink);

    private readonly GasBar _bar = new() { Anchor = Anchor.TopLeft };
    private readonly Label _tips = new(Look.Strong with { Size = 21, Color = Look.Gold })
    {
        Anchor = Anchor.BottomLeft, Position = new(0, -46), Size = new(900, 34), Wraps = false, Active = false,
    };

    public GasRefill() : base(_plain)
    {
        Children = [_bar, _tips];
        Clicked = OnClickMoreEnergyCapacityTips;
    }

    /// <summary>How many cans more are shown, as if they were there.</summary>
    public int ToFill { set => _bar.ToFill = value; }

    /// <summary>The words stand below the cans, where else their number does.</summary>
    public bool HasTips => _tips.Active;

    /// <summary>Another press takes it away. Who has all places needs none.</summary>
    public void OnClickMoreEnergyCapacityTips()
    {
        if (App.UserProfile is not { IsFirstIapBonusReceived: false } profile)
            return;
        _tips.Text = profile is { Paying: true, IsNewFirstIapBonusAvailable: true } ? Texts.PlacesWait : Texts.PlacesOfBuyers;
        _tips.Active = !_tips.Active;
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        _tips.Active = false;
    }
}
