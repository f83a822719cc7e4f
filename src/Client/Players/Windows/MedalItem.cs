using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Players.Windows;

/// <summary>A medal; one that wasn't won is a silhouette. A click explains how to earn it.</summary>
public sealed class MedalItem : Button
{
    private static readonly ButtonStyle _style = new(new(Color.Clear), Look.Ink);
    private static readonly Color _shadow = new(0.085f, 0.1f, 0.115f);
    private const float SwingTime = 1.4f;
    private const float SwingWidth = 13;
    private const float SwingsASecond = 1.6f;

    private readonly Image _glow = new(Icons.Get("glow"))
    {
        Anchor = Anchor.Top, Color = Look.Gold.Fade(0.3f), StopsPointer = false, Active = false,
    };
    private readonly Image _icon = new() { Anchor = Anchor.Top, StopsPointer = false };
    private readonly Label _interrogation = new("?", Look.Heading with { Size = 40, Color = Look.Muted.Fade(0.75f) })
    {
        Anchor = Anchor.Top, Pivot = new(0.5f), Wraps = false,
    };
    private readonly Label _title = new(Look.Strong with { Size = 19, LineHeight = 1 })
    {
        Anchor = Anchor.BottomEdge, Margins = new(2, 0), Height = 40, Align = Anchor.Centre,
    };

    private bool _won;
    private TournamentData? _data;
    private int _from;
    private string _requirement = "";
    private float _swung = SwingTime;

    public MedalItem() : base(_style)
    {
        (Size, Shines) = (new(144, 190), false);
        Children = [_glow, _icon, _interrogation, _title];
    }

    /// <summary>Glows until it is clicked.</summary>
    public bool IsUntouched
    {
        get => _glow.Active;
        set => _glow.Active = value;
    }

    public Action? Touched { get; set; }

    /// <summary>Starts the swing animation after a delay, in seconds.</summary>
    public void Swing(float delay) => _swung = -delay;

    /// <summary>The medal is earned by a cup, by a weekly place up to <paramref name="from"/>, or by another requirement.</summary>
    public void Setup(Picture? icon, string title, bool won, TournamentData? tournament, int from, string requirement = "")
    {
        (_won, _data, _from, _requirement) = (won, tournament, from, requirement);
        (_title.Text, _title.Active) = (title, won);
        ShowIcon(icon, won);
        Clicked = SetupPopUp;
    }

    /// <summary>Shows only a picture; null for an empty place.</summary>
    public void Setup(Picture? icon)
    {
        _title.Active = false;
        ShowIcon(icon ?? new("medals/league-gold"), icon != null);
    }

    public void SetupPopUp()
    {
        IsUntouched = false;
        Touched.Raise();
        if (App.ScreenManager is not { } menus)
            return;
        var window = menus.Take<MedalRequirementWindow>();
        window.Setup(_icon.Picture, _won, _data, _from, _requirement);
        menus.AppendWindow(window);
    }

    protected override void OnFrame()
    {
        if (_swung >= SwingTime)
            return;
        _swung = MathF.Min(SwingTime, _swung + Clock.UnscaledDelta);
        var rest = 1 - (MathF.Max(0, _swung) / SwingTime);
        _icon.Angle = SwingWidth * rest * rest * MathF.Cos(MathF.Max(0, _swung) * SwingsASecond * MathF.Tau);
    }

    protected override void OnResized()
    {
        // Leaves room for the title below.
        var side = MathF.Min(Width, Height - (_title.Active ? 36 : 0));
        (_icon.Size, _interrogation.Position) = (new(side), new(0, -side * 0.63f));
        (_glow.Size, _glow.Position) = (new(side * 1.1f), new(0, -side * 0.07f));
    }

    /// <summary>The disc is in the lower half of a medal's picture.</summary>
    private void ShowIcon(Picture? icon, bool won)
    {
        (_icon.Picture, _icon.Grey, _icon.Color, _interrogation.Active) = (icon, !won, won ? Color.White : _shadow, !won);
        OnResized();
    }
}
