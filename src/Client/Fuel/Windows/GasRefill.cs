using Duskroll.Engine.Interface;
using Duskroll.Players;
using Duskroll.Ui.Widgets;

namespace Duskroll.Fuel.Windows;

/// <summary>The player's fuel, with a preview of a refill. A click explains the golden places.</summary>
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

    /// <summary>Number of additional cans to preview.</summary>
    public int ToFill { set => _bar.ToFill = value; }

    /// <summary>True while the explanation is visible; it takes the place of the amount.</summary>
    public bool HasTips => _tips.Active;

    /// <summary>Toggles the explanation of the golden places, unless the player has them.</summary>
    public void OnClickMoreEnergyCapacityTips()
    {
        if (App.UserProfile is not { } profile || !GasBar.HasLockedPlaces(profile))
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
