/*
 * Puts two tanks side by side and measures both against the equipped one. Setup stores the tank to
 * compare and selects the first tab. Setup and a change of tab both lead to Refresh, which
 * computes the attributes for the open tab and hands them to the two Side widgets. Each Side draws
 * the facts of its tank and passes the numbers on to an embedded AttributesInfoWindow, which works
 * out the differences.
 */
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Players;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Garage.Windows;

/// <summary>Compares a tank with the equipped one, both as they are or fully upgraded.</summary>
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

    public void Setup(TankData.Item tank)
    {
        _compared = tank;
        _levels.Open = 0;
        // Called directly, so that the new tank is drawn even if the first tab was open already.
        Refresh();
    }

    private void Refresh()
    {
        // Before Setup, or without an equipped tank, the sides keep what they show. Side.Show
        // relies on this check when it reads App.UserProfile.
        if (_compared == null || App.UserProfile?.EquippedTank is not { } own)
            return;
        var mine = Of(own);
        // The equipped tank is compared with itself, so its differences are 0. If its attack is
        // 100 and the other tank's is 130, the other side gets a difference of 30. The last
        // argument is the maximum, whichever tab is open.
        _own.Show(own, mine, mine, DescribeMaxed(own));
        _other.Show(_compared, mine, Of(_compared), DescribeMaxed(_compared));
    }

    private UIAttributes Of(TankData.Item tank) => AttributesInfoWindow.Describe(tank, isMaxed: _levels.Open == 1);

    private static UIAttributes DescribeMaxed(TankData.Item tank) => AttributesInfoWindow.Describe(tank, isMaxed: true);

    private sealed class Side : Widget
    {
        private readonly Image _picture = new() { Anchor = Anchor.Fill, StopsPointer = false };
        private readonly Button _look = new(new ButtonStyle(new(Color.Clear), Look.Ink)) { Anchor = Anchor.Top, Size = new(400, 170) };
        private readonly Label _name = new(Look.Heading with { Capitals = true })
        {
            Anchor = Anchor.TopEdge, Margins = new(0, 176, 0, 0), Height = 40, Wraps = false,
        };
        private readonly Label _kind = new(Look.Small) { Anchor = Anchor.TopEdge, Margins = new(0, 214, 0, 0), Height = 28, Wraps = false };
        private readonly Amount _power = new(Icons.Get("power"), size: 26) { Anchor = Anchor.TopRight, Position = new(0, -176) };
        private readonly Amount _points = new(Icons.Get("tech-points"), size: 19) { Anchor = Anchor.TopRight, Position = new(0, -212) };
        private readonly Image _lock = new(Icons.Get("lock"))
        {
            Anchor = Anchor.TopRight, Size = new(52), Color = Look.Muted, StopsPointer = false,
        };
        private readonly Amount _vip = new(Icons.Get("vip"), Texts.WithVip, 20) { Anchor = Anchor.TopLeft, Color = Look.Gold };
        private readonly AttributesInfoWindow _attributes = new() { Anchor = Anchor.TopEdge, Margins = new(0, 246, 0, 0), Height = 348 };

        /// <summary>Pressing the tank opens its data sheet.</summary>
        public Side()
        {
            _look.Children = [_picture];
            (Grow, Children) = (1, [_look, _name, _kind, _power, _points, _lock, _vip, _attributes]);
        }

        public void Show(TankData.Item tank, UIAttributes mine, UIAttributes attributes, UIAttributes most)
        {
            // Replaces the previous handler, since the same side can show a different tank after
            // the next Setup.
            _look.Clicked = () => TankInfoWindow.Open(tank);
            // A tank that is neither owned nor opened gets the lock, an owned one its points, and
            // one that is opened but not owned gets neither.
            var isOwned = App.UserProfile!.HasTank(tank.Data);
            (_lock.Active, _points.Active, _points.Text) =
                (!isOwned && !App.UserProfile!.HasOpened(tank.Data), isOwned, $"{tank.TechPoints:N0}");
            _vip.Active = tank.Data.RequiresPremium;
            _power.Text = $"{attributes.Power:N0}";
            (_picture.Picture, _name.Text) = (tank.GarageTumbnail, tank.Title);
            // The chassis level counts from 0 but is shown from 1, so a maximum of 9 reads as 10.
            string[] facts =
            [
                Texts.Tier.GetLocalized($"{tank.Tier}"), tank == App.UserProfile!.EquippedTank ? Texts.InUse : tank.Data.Kind,
                Texts.UpToLevel.GetLocalized($"{tank.PartsUpgrades.GetMaxLevel(TankData.PartName.Chassis) + 1}"),
            ];
            _kind.Text = string.Join(" · ", facts);
            _attributes.Show(mine, attributes, most);
        }
    }
}
