using Duskroll.Battle.Sim;
using Duskroll.Data;
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Interface.Painting;

namespace Duskroll.Battle.View.Hud;

/// <summary>All energy bars above tanks, arranged without overlaps with each other and the rest of the interface.</summary>
public sealed class EnergyBarLayer : Widget
{
    /// <summary>Pixels between two bars.</summary>
    private const float BarGap = 3;

    private readonly Dictionary<short, EnergyBar> _bars = [];
    private readonly List<EnergyBar> _sorted = [];
    private readonly List<Rect> _places = [];
    private readonly List<EnergyBar.PointerLine> _pointers = [];
    private Widget _map = null!;
    private TextFeed _news = null!;
    private TextFeed _joined = null!;
    private MatchClock _timer = null!;
    private FlagsPanel _flags = null!;
    private AccoladesManager _praise = null!;

    /// <summary>Bars by player id.</summary>
    public IReadOnlyDictionary<short, EnergyBar> Bars => _bars;

    /// <summary>Runs after the bars were moved to their tanks.</summary>
    public override AfterFramePlace AfterFramePlace => AfterFramePlace.Meshes;

    /// <summary>The lines of <paramref name="joined"/> appear below the map.</summary>
    public void SetObstacles(
        Widget map, TextFeed joined, TextFeed news, MatchClock timer, FlagsPanel flags, AccoladesManager praise) =>
        (_map, _joined, _news, _timer, _flags, _praise) = (map, joined, news, timer, flags, praise);

    /// <summary>Adds a player's bar if there is none yet.</summary>
    public void Add(short userId, string nick, string clanName, FlagData? flag, SkillData? skill, SceneObject tank, int energy)
    {
        if (_bars.ContainsKey(userId))
            return;
        var bar = new EnergyBar { VisibleThroughWalls = false, MinScale = 0.7f, MinDistance = 15, MaxDistance = 90 };
        Object.AddChild(bar.Object);
        bar.SetEnergy(energy);
        bar.SetTarget(tank, true);
        if (Camera.Main is { } camera)
            bar.SetObserver(camera.Object);
        bar.SetUserNick(nick);
        bar.SetUserFlag(flag);
        bar.SetUserSkill(skill);
        bar.SetUserClan(clanName);
        _bars.Add(userId, bar);
        _sorted.Add(bar);
    }

    public EnergyBar? Find(short userId) => _bars.GetValueOrDefault(userId);

    public void Remove(short userId)
    {
        if (!_bars.Remove(userId, out var bar))
            return;
        _sorted.Remove(bar);
        bar.Object.Destroy();
    }

    protected override void Build() => Anchor = Anchor.Fill;

    /// <summary>Sorts the bars, so that nearer ones are drawn on top.</summary>
    protected override void OnFrame()
    {
        for (var i = 1; i < _sorted.Count; i++)
        {
            for (var at = i; at > 0 && _sorted[at - 1].Distance < _sorted[at].Distance; at--)
                (_sorted[at - 1], _sorted[at]) = (_sorted[at], _sorted[at - 1]);
        }
        for (var i = 0; i < _sorted.Count; i++)
        {
            if (Object.Children[i] != _sorted[i].Object)
                _sorted[i].Object.SiblingIndex = i;
        }
    }

    /// <summary>The nearest bar keeps its place; overlapping ones behind it move up or to the side. All avoid the minimap with the
    /// lines below it, the clock with the flags below it, the kill feed, accolades and the countdown.</summary>
    protected override void OnAfterFrame()
    {
        var hadPointers = _pointers.Count > 0;
        _places.Clear();
        _pointers.Clear();
        if (_praise.Covered is { Width: > 0 } praise)
            _places.Add(praise);
        if (_timer.Countdown is { Width: > 0 } seconds)
            _places.Add(seconds);
        var (map, news, flags, lowest) = (_map.Placement.GetBounds(), _news.Covered, _flags.Covered, _timer.Lowest);
        if (_joined.Covered is { Width: > 0 } joined)
            map = Rect.Between(Vector2.Min(map.Min, joined.Min), Vector2.Max(map.Max, joined.Max));
        var highest = lowest.ActiveInScene ? lowest.Placement.GetBounds().Y - BarGap : float.PositiveInfinity;
        for (var i = _sorted.Count - 1; i >= 0; i--)
        {
            if (!_sorted[i].InView)
                continue;
            var own = _sorted[i].GetPlace();
            var place = Lower(own);
            if (IsOnMap(place))
                place = Lower(map.Right - place.X < place.Top - map.Y
                    ? place with { X = map.Right + BarGap }
                    : place with { Y = map.Y - place.Height - BarGap });
            var start = place.Min;
            for (var other = 0; other < _places.Count; other++)
            {
                if (!place.Overlaps(_places[other]))
                    continue;
                place = place with { Y = _places[other].Top + BarGap };
                // Moves to the side when there is no room above.
                if (place.Top > FindCeiling(place) || IsOnMap(place))
                    place = Lower(place with { X = _places[other].Right + BarGap, Y = start.Y });
                other = -1;
            }
            _places.Add(place);
            _sorted[i].MoveAway(new(place.X - own.X, start.Y - own.Y), place.Y - start.Y);
            if (_sorted[i].FindPointer() is { } pointer)
                _pointers.Add(pointer);
        }
        if (hadPointers || _pointers.Count > 0)
            Repaint();

        bool IsOnMap(Rect bar) => _map.ActiveInScene && bar.Overlaps(map);

        Rect Lower(Rect place) => place with { Y = MathF.Min(place.Y, FindCeiling(place) - place.Height) };

        float FindCeiling(Rect place) => MathF.Min(highest, MathF.Min(FindBottom(news, place), FindBottom(flags, place)));

        static float FindBottom(Rect obstacle, Rect place) =>
            obstacle.Width > 0 && place.X < obstacle.Right && obstacle.X < place.Right ? obstacle.Y - BarGap : float.PositiveInfinity;
    }

    /// <summary>Draws a thin line from each bar that had to make way to its tank.</summary>
    protected override void Paint(Painter painter)
    {
        foreach (var (from, to, color) in _pointers)
        {
            var (top, end) = (Placement.ToLocal(from), Placement.ToLocal(to));
            painter.Line(top, end, 4, Look.Night.Fade(0.35f));
            painter.Line(top, end, 2, color.Fade(0.85f));
        }
    }
}
