/*
 * Compares a chosen tank with the one the player has equipped, side by side. Setup stores the
 * chosen tank, returns to the first tab and refreshes; switching tabs refreshes again. Refresh
 * works out both tanks' figures at the level of the open tab and passes them to the two Side
 * widgets, with the equipped tank's figures as the yardstick for both.
 */
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Players;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Garage.Windows;

/// The tank in use beside another one, both as they are or both with every part upgraded.
public sealed class AttributesInfoCompareWindow : Window
{
    private readonly Side _own = new();
    private readonly Side _other = new();
    private readonly TabBar _levels = new(new Tab(Texts.AsTheyAre), new Tab(Texts.AllUpgraded));
    private TankData.Item? _compared;

    public AttributesInfoCompareWindow()
    {
        _levels.Changed = _ => Refresh();
        Children =
        [
            new WindowFrame(
                this, Texts.Compare, _levels,
                new HorizontalLayout { Height = 600, Spacing = 50, Children = [_own, _other] }) { Width = 1180 },
        ];
    }

    /// <summary>
    /// Refreshes explicitly, so the new tank appears even if the first tab was already open.
    /// </summary>
    public void Setup(TankData.Item tank)
    {
        _compared = tank;
        _levels.Open = 0;
        Refresh();
    }

    /// <summary>
    /// Without a chosen or an equipped tank it returns early and leaves both sides as they were.
    /// The first check matters when the tabs report a change before Setup has run.
    /// </summary>
    private void Refresh()
    {
        if (_compared == null || App.UserProfile?.EquippedTank is not { } own)
            return;
        var mine = Of(own);
        // The equipped tank is measured against itself, so its side has no differences to show.
        _own.Show(own, mine, mine);
        _other.Show(_compared, mine, Of(_compared));
    }

    /// <summary>
    /// Both tanks pass through here, which keeps them on the same level. Tab 1 takes the fully
    /// upgraded attributes, any other tab the present ones.
    /// </summary>
    private UIAttributes Of(TankData.Item tank) => UIAttributes.FromTankAttributes(
        tank.Mass, _levels.Open == 1 ? tank.MaxUpgradedAttributes : tank.UpgradedAttributes);

    private sealed class Side : Widget
    {
        private readonly Image _picture = new() { Anchor = Anchor.Top, Size = new(400, 170), StopsPointer = false };
        private readonly Label _name = new(Look.Heading with { Capitals = true }) { Anchor = Anchor.TopEdge, Margins = new(0, 176, 0, 0), Height = 40, Wraps = false };
        private readonly Label _kind = new(Look.Small) { Anchor = Anchor.TopEdge, Margins = new(0, 214, 0, 0), Height = 28, Wraps = false };
        /// <summary>
        /// The parts are stacked by fixed offsets: this one starts at 246 and ends at 594, just
        /// inside the layout's height of 600.
        /// </summary>
        private readonly AttributesInfoWindow _attributes = new() { Anchor = Anchor.TopEdge, Margins = new(0, 246, 0, 0), Height = 348 };

        public Side() => (Grow, Children) = (1, [_picture, _name, _kind, _attributes]);

        public void Show(TankData.Item tank, UIAttributes mine, UIAttributes attributes)
        {
            (_picture.Picture, _name.Text) = (tank.GarageTumbnail, tank.Title);
            // The profile cannot be null here because Refresh has already found an equipped tank
            // in it. Other tanks show their class, so "Scout: fast, light" becomes "Scout".
            _kind.Text = $"{Texts.Tier.GetLocalized($"{tank.Tier}")} · {(tank == App.UserProfile!.EquippedTank ? Texts.InUse.GetLocalized() : tank.Data.Kind)}";
            _attributes.Show(mine, attributes, null);
        }
    }
}
