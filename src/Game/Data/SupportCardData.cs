using Duskroll.Data.Modifiers;

namespace Duskroll.Data;

/// <summary>A card that improves the team's radar, speed or weapons.</summary>
[RecordFolder("cards/support")]
public sealed class SupportCardData : PowerUpCardData
{
    private float _time;
    private bool _showAllEnemiesOnRadar;
    private bool _disableEnemyRadar;
    private float _areaRadius;
    private float _movementIncrease;
    private float _reloadIncrease;
    private float _damageIncrease;
    private float _duration;

    public override Type CardType => Type.Support;

    public bool ShowAllEnemiesOnRadar => _showAllEnemiesOnRadar;

    [Unused]
    public bool DisableEnemyRadar => _disableEnemyRadar;

    public override float AreaRadius => _areaRadius;

    public float MovementIncrease => _movementIncrease;

    public float ReloadIncrease => _reloadIncrease;

    public float DamageIncrease => _damageIncrease;

    public float Duration => _duration;

    /// <summary>Cards that freeze have no time, but a <see cref="Duration"/>, which skills don't prolong.</summary>
    public override float GetTime(ScaleBias modifier) => _time > 0 ? _time * modifier : _duration;
}
