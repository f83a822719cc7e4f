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

    /// <summary>Pixels by which the other side must be nearer before a bar changes to it.</summary>
    private const float SideChange = 60;

    private readonly Dictionary<short, EnergyBar> _bars = [];
    private readonly List<EnergyBar> _sorted = [];
    private readonly List<EnergyBar.PointerLine> _pointers = [];

    /// <summary>Screen areas that the next bar must not cover: those of <see cref="Panels"/>, then the nearer bars.</summary>
    private readonly List<Rect> _taken = [];

    /// <summary>Return the screen areas of other parts of the interface that bars must not cover; empty while those are hidden.</summary>
    public Func<Rect>[] Panels { get; set; } = [];

    /// <summary>Bars by player id.</summary>
    public IReadOnlyDictionary<short, EnergyBar> Bars => _bars;

    /// <summary>Runs after the bars were moved to their tanks.</summary>
    public override AfterFramePlace AfterFramePlace => AfterFramePlace.Meshes;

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

    /// <summary>Bars make way to panels downwards or sideways, and to nearer bars upwards, or sideways when a panel is above. They go to
    /// the side on which they stay nearer to their tanks.</summary>
    protected override void OnAfterFrame()
    {
        var hadPointers = _pointers.Count > 0;
        _pointers.Clear();
        _taken.Clear();
        foreach (var panel in Panels)
        {
            if (panel() is { Width: > 0 } area)
                _taken.Add(area);
        }
        var panels = _taken.Count;
        for (var i = _sorted.Count - 1; i >= 0; i--)
        {
            if (!_sorted[i].InView)
                continue;
            var own = _sorted[i].GetPlace();
            var (place, floor) = FindFree(own, panels, _sorted[i].IsLeft);
            if (place.X != own.X && FindFree(own, panels, !_sorted[i].IsLeft) is var other
                && MeasureDetour(other.Place, own) < MeasureDetour(place, own) - SideChange)
            {
                (place, floor) = other;
                _sorted[i].IsLeft = !_sorted[i].IsLeft;
            }
            _taken.Add(place);
            _sorted[i].MoveAway(new(place.X - own.X, floor - own.Y), place.Y - floor);
            if (_sorted[i].FindPointer() is { } pointer)
                _pointers.Add(pointer);
        }
        if (hadPointers || _pointers.Count > 0)
            Repaint();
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

    /// <summary>Finds a place that isn't taken, and the lowest position there that is clear of all panels: bars rise from it to make way to
    /// nearer ones.</summary>
    private (Rect Place, float Floor) FindFree(Rect own, int panels, bool isLeft)
    {
        var (place, floor, edge) = (own, own.Y, Host.Get<Display>().Width);
        for (var taken = FindTaken(place); taken < _taken.Count; taken = FindTaken(place))
        {
            var area = _taken[taken];
            var beside = place with { X = isLeft ? area.X - place.Width - BarGap : area.Right + BarGap, Y = floor };
            if (taken < panels)
            {
                var below = place with { Y = area.Y - place.Height - BarGap };
                place = beside.X >= 0 && beside.Right <= edge && MathF.Abs(beside.X - place.X) < place.Y - below.Y ? beside : below;
                floor = place.Y;
            }
            else
            {
                var above = place with { Y = area.Top + BarGap };
                place = FindTaken(above) < panels ? beside : above;
            }
        }
        return (place, floor);
    }

    /// <summary>Distance of a place from a bar's own, in pixels; more if the screen's edge would cut off the name.</summary>
    private float MeasureDetour(Rect place, Rect own)
    {
        const float Cut = 8;
        var outside = MathF.Max(0, -place.X) + MathF.Max(0, place.Right - Host.Get<Display>().Width);
        return Vector2.Distance(place.Min, own.Min) + (Cut * outside);
    }

    /// <summary>Index of the first area in <see cref="_taken"/> that <paramref name="place"/> overlaps, or their number.</summary>
    private int FindTaken(Rect place)
    {
        var i = 0;
        while (i < _taken.Count && !place.Overlaps(_taken[i]))
            i++;
        return i;
    }
}
