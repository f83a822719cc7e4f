using Duskroll.Data;
using Duskroll.Engine.Interface;

namespace Duskroll.Battle.View.Hud;

/// A running effect of special ammo, with the time that is left of it.
public sealed class AmmoSkillIconItem : Widget
{
    public const float Side = 84;

    private Image _ammoIcon = null!;
    private Image _overlayImage = null!;
    private NumberLabel _timeRest = null!;
    private float _timer;
    private float _maxTimer;
    private bool _startCount;

    public AmmoData? AmmoData { get; private set; }

    /// What is left of the time, 0 to 1.
    public float Left => _overlayImage.FillAmount;

    public void Init(AmmoData ammoData, float time)
    {
        AmmoData = ammoData;
        _ammoIcon.Picture = ammoData.Thumbnail;
        (_timer, _maxTimer) = (0, time);
        _startCount = Active = true;
        Show();
    }

    protected override void Build()
    {
        Size = new(Side);
        Children =
        [
            new Panel(Look.BattlePlate with { Cut = Look.CutSmall }) { Anchor = Anchor.Fill, StopsPointer = false },
            _overlayImage = new Image { Anchor = Anchor.Fill, Margins = new(3), Color = Look.Amber.Fade(0.35f), Fill = ImageFill.ToTop, StopsPointer = false },
            _ammoIcon = new Image { Anchor = Anchor.Fill, Margins = new(8), StopsPointer = false },
            _timeRest = new NumberLabel(Look.Small with { Weight = 700, Color = Look.Ink, Outline = 2, OutlineColor = Look.Night }) { Anchor = Anchor.BottomRight, Position = new(-8, 2) },
        ];
    }

    protected override void OnPhysicsStep()
    {
        if (!_startCount)
            return;
        _timer += Clock.PhysicsDelta;
        Show();
        if (_maxTimer - _timer <= 0)
            _startCount = Active = false;
    }

    private void Show()
    {
        var left = _maxTimer - _timer;
        _overlayImage.FillAmount = left / _maxTimer;
        _timeRest.Number = (int)MathF.Ceiling(left);
    }
}
