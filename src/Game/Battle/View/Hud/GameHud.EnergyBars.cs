/*
 * Keeps one energy bar per tank, found by user id in _energyBars and ordered by distance in
 * _sortedBars; both must hold the same bars. UpdateEnergyBar feeds a tank's bar and, for the local
 * player, also the counter, the floating number and the trailing bar that UpdateEnergyTrail moves
 * later. SetLocalPlayer decides whose bar that is, and needs the bar to exist already to fill in
 * name and energy. SortEnergyBars puts the farthest first, and KeepBarsApart relies on that order
 * when it shares out the room on screen.
 */
using Duskroll.Battle.Sim;
using Duskroll.Data;
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Interface;

namespace Duskroll.Battle.View.Hud;

// The bars over all tanks, and the local player's own one.
public sealed partial class GameHud
{
    private const float DamageEffectDelay = 3;
    private const float HealEffectDelay = 1;

    /// Pixels between two bars.
    private const float BarGap = 3;

    private readonly List<EnergyBar> _sortedBars = [];
    /// <summary>
    /// Places given out so far in one run of KeepBarsApart; kept as a field so that the list is
    /// used again.
    /// </summary>
    private readonly List<Rect> _barPlaces = [];
    private float _energyBarEffectDelay;

    public void CreateEnergyBar(short userId, string nick, string clanName, FlagData? flag, SkillData? skill, SceneObject tank, int energy)
    {
        // A second call for the same user changes nothing, not even the energy.
        if (_energyBars.ContainsKey(userId))
            return;
        var bar = new EnergyBar { VisibleThroughWalls = false, MinScale = 0.7f, MinDistance = 15, MaxDistance = 90 };
        _energyBarCanvas.Object.AddChild(bar.Object);
        bar.SetEnergy(energy);
        bar.SetTarget(tank, true);
        if (Camera.Main is { } camera)
            bar.SetObserver(camera.Object);
        bar.SetUserNick(nick);
        bar.SetUserFlag(flag);
        bar.SetUserSkill(skill);
        bar.SetUserClan(clanName);
        _energyBars.Add(userId, bar);
        _sortedBars.Add(bar);
    }

    public void SetLocalPlayer(TankController tank)
    {
        (_localPlayerTeam, _localPlayerId) = (tank.Team, tank.UserId);
        // Team and id are stored even without a bar, as the feeds and flags need them for their
        // colours.
        if (!_energyBars.TryGetValue(tank.UserId, out var bar))
            return;
        _localPlayerName.Text = bar.UserNick;
        _localPlayerMaxEnergy.Number = bar.MaxEnergy;
        ShowLocalEnergy(bar.MaxEnergy, bar.MaxEnergy);
    }

    public void SetTeam(short userId, GameTeam team) => Find(userId)?.SetTeam(team);

    public void SetEnergyAwaysVisible(short userId) => Find(userId)?.VisibleThroughWalls = true;

    public void SetEneryBarsObserver(SceneObject observer)
    {
        foreach (var bar in _sortedBars)
            bar.SetObserver(observer);
    }

    public void SetEnergyBarOffset(short userId, Vector3 offset) => Find(userId)?.SetOffset(offset);

    public void SetAllEnergyBarOffset(short userId, Vector3 offset)
    {
        foreach (var (id, bar) in _energyBars)
        {
            if (id != userId)
                bar.SetOffset(offset);
        }
    }

    public void SetEnergyBarsRevengeIcon(short userId)
    {
        // Sets or clears the icon on every bar, so at most one has it; an id without a bar clears
        // them all.
        foreach (var (id, bar) in _energyBars)
            bar.SetRevengeIcon(id == userId);
    }

    public void PlayCritical(short userId) => Find(userId)?.PlayCriticalAnim();

    public void ShowEnergyBar(short userId) => Find(userId)?.Show();

    public void HideEnergyBar(short userId) => Find(userId)?.Hide();

    public void HideAllEnergyBars()
    {
        foreach (var bar in _sortedBars)
            bar.Hide();
    }

    public void RemoveEnergyBar(short userId)
    {
        // The bar leaves both collections before its object is destroyed, so that sorting and
        // placing no longer meet it.
        if (!_energyBars.Remove(userId, out var bar))
            return;
        _sortedBars.Remove(bar);
        bar.Object.Destroy();
    }

    public void UpdateEnergyBar(short userId, int energy)
    {
        if (Find(userId) is not { } bar)
            return;
        bar.SetEnergy(energy);
        if (userId != _localPlayerId)
            return;
        // Old share minus new one, so damage is positive. From 0.8 to 0.6 with a maximum of 500
        // gives 0.2 and the text "-100".
        var difference = _localPlayerEnergyBar.Value - bar.EnergyPercentage;
        if (Maths.Approximately(difference, 0))
            return;
        // Must come before TellLocalChange, which shortens the delay when the change is a repair.
        _energyBarEffectDelay = DamageEffectDelay;
        // Rising from an empty bar is not told as a repair. The check needs the old value, so the
        // bar is written last.
        if (_localPlayerEnergyBar.Value > 0)
            TellLocalChange(difference, (int)MathF.Round(MathF.Abs(difference) * bar.MaxEnergy));
        ShowLocalEnergy(energy, bar.MaxEnergy);
        _localPlayerEnergyBar.Value = bar.EnergyPercentage;
    }

    private EnergyBar? Find(short userId) => _energyBars.GetValueOrDefault(userId);

    private void TellLocalChange(float difference, int amount)
    {
        var isDamage = difference > 0;
        _playerDamageText.Text = isDamage ? $"-{amount}" : $"+{amount}";
        _playerDamageText.Color = isDamage ? Look.Bad : Look.Good;
        _playerDamageAnimator.Play(isDamage ? _playerDamageAnimation : _playerHealthPickUpAnimation);
        if (!isDamage)
            _energyBarEffectDelay = HealEffectDelay;
    }

    private void ShowLocalEnergy(int energy, int most)
    {
        // An earlier count may still run and would write to the same number. The new one starts
        // from that count's goal, not from the figure it had reached.
        _localEnergyCounter.StopRoutines();
        _localEnergyCounter.StartCounting(_shownEnergy, energy);
        _shownEnergy = energy;
        _localPlayerMaxEnergy.Number = most;
    }

    /// After damage the trailing bar rests for a moment and then slides down; after a repair it follows at once.
    private void UpdateEnergyTrail()
    {
        if (_energyBarEffectDelay <= 0)
            return;
        _energyBarEffectDelay -= Clock.Delta;
        // From 3 down to 2 nothing moves. From 2 to 0 the weight of the trail's old value falls
        // from 1 to 0, so it ends on the real bar. A repair starts at 1, already inside the
        // sliding part.
        if (_energyBarEffectDelay % 3 <= 2)
            _localPlayerEnergyBarEffect.Value = Maths.Lerp(_localPlayerEnergyBar.Value, _localPlayerEnergyBarEffect.Value, _energyBarEffectDelay * 0.5f);
    }

    /// The nearest bar stays where its tank is; those behind it give way upwards or to the side, and all keep off the map in the corner,
    /// below the clock's row and below the news of who destroyed whom.
    private void KeepBarsApart()
    {
        _barPlaces.Clear();
        var (map, news) = (_minimap.Placement.GetBounds(), _killFeed.Covered);
        var clock = _alivePanel.ActiveInScene ? _alivePanel : _gameTimePanel;
        // Y grows upwards, so the clock's lower edge is the limit for a bar's top. Without a clock
        // there is no limit.
        var highest = clock.ActiveInScene ? clock.Placement.GetBounds().Y - BarGap : float.PositiveInfinity;
        // From the end, because the nearest bars stand there and choose their places first.
        for (var i = _sortedBars.Count - 1; i >= 0; i--)
        {
            if (!_sortedBars[i].InView)
                continue;
            var own = _sortedBars[i].GetPlace();
            var place = own;
            // Takes the shorter way out: with 50 to go to the right and 100 down, the bar moves
            // right.
            if (_minimap.ActiveInScene && place.Overlaps(map))
                place = map.Right - place.X < place.Top - map.Y ? place with { X = map.Right + BarGap } : place with { Y = map.Y - place.Height - BarGap };
            // The news lowers the ceiling just for bars that share some of its width, so this has
            // to follow the step aside from the map.
            var ceiling = place.X < news.Right && news.X < place.Right ? MathF.Min(highest, news.Y - BarGap) : highest;
            if (place.Top > ceiling)
                place = place with { Y = ceiling - place.Height };
            // Where the bar belongs once map and ceiling are respected; a bar that has to go
            // sideways starts again from this height.
            var start = place.Min;
            for (var other = 0; other < _barPlaces.Count; other++)
            {
                if (!place.Overlaps(_barPlaces[other]))
                    continue;
                place = place with { Y = _barPlaces[other].Top + BarGap };
                // Where the sky is full there is still room beside it.
                if (place.Top > ceiling)
                    place = place with { X = _barPlaces[other].Right + BarGap, Y = start.Y };
                // The new place may overlap a bar that was already passed, so all are checked
                // again. It ends because a move goes up, or to the right when the height is used
                // up.
                other = -1;
            }
            _barPlaces.Add(place);
            // The shift forced by map, ceiling or a full column is handed over apart from the lift
            // above other bars.
            _sortedBars[i].GiveWay(new(place.X - own.X, start.Y - own.Y), place.Y - start.Y);
        }
    }

    /// Nearer ones are drawn over those behind them.
    private void SortEnergyBars()
    {
        for (var i = 1; i < _sortedBars.Count; i++)
        {
            // Insertion sort, farthest first: 40, 10, 25 becomes 40, 25, 10. Equal distances keep
            // their order, so such bars do not swap back and forth.
            for (var at = i; at > 0 && _sortedBars[at - 1].Distance < _sortedBars[at].Distance; at--)
                (_sortedBars[at - 1], _sortedBars[at]) = (_sortedBars[at], _sortedBars[at - 1]);
        }
        for (var i = 0; i < _sortedBars.Count; i++)
        {
            // The canvas must hold its bars as its first children for this comparison to fit.
            // Those already in place are not touched.
            if (_energyBarCanvas.Object.Children[i] != _sortedBars[i].Object)
                _sortedBars[i].Object.SiblingIndex = i;
        }
    }
}
