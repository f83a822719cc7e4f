using Duskroll.Battle.Sim.Skills;
using Duskroll.Data;
using Duskroll.Data.Modifiers;
using Duskroll.Engine.Drawing;

namespace Duskroll.Battle.Sim;

// What skills, cards and pickups change on the tank.
public sealed partial class TankController
{
    private readonly EagerModifier<UniqueId, TankData.AttributesChange> _skillAttributeModifiers = Cumulative(TankData.AttributesChange.One);
    private readonly EagerModifier<short, TankData.AttributesChange> _powerUpAttributeModifiers =
        new(new DefaultCumulativeCalculator<TankData.AttributesChange>(TankData.AttributesChange.One));
    private readonly EagerModifier<UniqueId, TankData.AttributesChange> _powerUpDropAttributeModifiers = Cumulative(TankData.AttributesChange.One);
    private readonly List<TankRelatedPowerUp> _tankRelatedPowerUps = [];
    private readonly List<short> _cloakedIds = [];
    private readonly List<short> _frozenAmmos = [];
    private AmmoSkillBaseController? _ammoSkillController;
    private VisualMode _prevVisualMode;
    private int _uav;
    private int _emp;

    /// Armour fractions by effect; the highest counts.
    public EagerModifier<short, float> ArmorModifier { get; } = new(new DefaultHighestCalculator<float>(0));

    /// Extra length of the stick by effect; the highest counts.
    public EagerModifier<short, float> MovementModifier { get; } = new(new DefaultHighestCalculator<float>(0));

    public EagerModifier<UniqueId, ScaleBias> PowerUpTimeModifier { get; } = Cumulative(ScaleBias.One);

    public EagerModifier<UniqueId, ScaleBias> RadioSignalModifier { get; } = Cumulative(ScaleBias.One);

    /// What the tank leaves of the others' radio range towards it.
    public EagerModifier<UniqueId, ScaleBias> RadioJammingModifier { get; } = Cumulative(ScaleBias.One);

    public EagerModifier<UniqueId, ScaleBias> MapFovModifier { get; } = Cumulative(ScaleBias.One);

    public EagerModifier<UniqueId, TankData.AttributesChange> SkillAttributeModifiers => _skillAttributeModifiers;

    /// Changes by cards that were played, by the number of the effect.
    public EagerModifier<short, TankData.AttributesChange> PowerUpAttributeModifiers => _powerUpAttributeModifiers;

    /// Changes by pickups.
    public EagerModifier<UniqueId, TankData.AttributesChange> PowerUpDropAttributeModifiers => _powerUpDropAttributeModifiers;

    public List<SkillControllerBase> CurrentSkills => Object.GetAllBelow<SkillControllerBase>();

    /// How many reconnaissance effects are on the tank.
    public int UAV
    {
        get => _uav;
        set => _uav = Math.Max(value, 0);
    }

    /// How many jamming effects are on the tank.
    public int EMP
    {
        get => _emp;
        set => _emp = Math.Max(value, 0);
    }

    public bool IsCloaked => _cloakedIds.Count > 0;

    public bool IsFrozen => _frozenAmmos.Count > 0;

    public VisualMode CurrentMode => IsCloaked ? VisualMode.Cloak : VisualMode.Base;

    /// Cloaked by an effect, or still looking so: neither shells nor bots find it.
    public bool IsInvisible => IsCloaked || _tankBody.VisualMode == VisualMode.Cloak;

    /// Takes up the changes in force. Energy, shells and the running reload stay as they are.
    public void CacheAttributes() => CurrentAttributes = BaseAttributes * AttributesChangeWith(TankData.AttributesChange.One);

    /// All changes on the tank and a further additive one: skills and cards multiply, pickups add up.
    public TankData.AttributesChange AttributesChangeWith(in TankData.AttributesChange additive)
    {
        var customs = _tank?.CustomsAttributesChange ?? TankData.AttributesChange.One;
        return (customs * _skillAttributeModifiers.Current * _powerUpAttributeModifiers.Current)
            + (_powerUpDropAttributeModifiers.Current - TankData.AttributesChange.One + (additive - TankData.AttributesChange.One));
    }

    public bool HasSkill(SkillData skillData) => GetSkill(skillData.UniqueId) != null;

    public SkillControllerBase? GetSkill(UniqueId skillId) => CurrentSkills.Find(s => s.Data.UniqueId == skillId);

    /// Puts a skill on the tank, once.
    public void AddSkill(SkillData? skillData)
    {
        if (skillData == null || HasSkill(skillData))
            return;
        foreach (var template in skillData.Prefabs)
        {
            var made = template.Make();
            Object.AddChild(made);
            foreach (var part in made.GetAllBelow<ISkillController>(inactive: true))
                part.SetUp(this, skillData);
        }
    }

    /// Puts the skills of the equipped special ammo on the tank; one controller serves them all.
    public void AddAmmoSkill()
    {
        if (UserProfile?.EquippedAmmoDatas is not { } ammos)
        {
            Log.Error($"{UserProfile?.Nickname} has no ammo slots");
            return;
        }
        foreach (var ammo in ammos)
        {
            if (ammo?.Data is not { Standard: false, AmmoSkill: { } skill } data)
                continue;
            if (_ammoSkillController == null && skill.Prefabs is [var template, ..])
            {
                var made = template.Make();
                Object.AddChild(made);
                _ammoSkillController = made.GetBelow<AmmoSkillBaseController>(inactive: true);
                _ammoSkillController?.SetUp(this, skill);
            }
            _ammoSkillController?.AddSkill(data);
        }
    }

    public void ClearSkill(SkillClassify classify)
    {
        foreach (var skill in CurrentSkills)
        {
            skill.Dispose();
            if (skill.Classify == classify)
                skill.Object.DestroyNow();
        }
    }

    /// Starts the boost that a pickup of this type gives.
    public void ActivatePowerUp(ItemType type) => _tankRelatedPowerUps.Find(p => p.PowerUpData.ItemType == type)?.Activate();

    public void ApplyCloak(bool isEnemy) => _tankBody.ApplyCloak(isEnemy);

    public void RemoveCloak() => _tankBody.RemoveCloak();

    public void RegistCloak(short id)
    {
        if (_cloakedIds.Contains(id))
            Log.Warning($"Tank {id} is cloaked already");
        else
            _cloakedIds.Add(id);
    }

    public void UnregisterCloak(short id)
    {
        if (!_cloakedIds.Remove(id))
            Log.Warning($"Tank {id} is not cloaked");
    }

    public bool IsFrozenBy(short id) => _frozenAmmos.Contains(id);

    public void RegistFrozenAmmo(short id)
    {
        if (IsFrozenBy(id))
            Log.Warning($"Ammo {id} is frozen already");
        else
            _frozenAmmos.Add(id);
    }

    public void UnregistFrozenAmmo(short id)
    {
        if (!_frozenAmmos.Remove(id))
            Log.Warning($"Ammo {id} is not frozen");
    }

    private void AddPowerUps()
    {
        foreach (var data in _networkManager.PowerUps)
        {
            var boost = Object.Add(new TankRelatedPowerUp(data, this, _gameHud));
            boost.OnActivated += d => _powerUpDropAttributeModifiers.Put(d.UniqueId, d.AttributesChange);
            boost.OnDeactivated += d => _powerUpDropAttributeModifiers.Remove(d.UniqueId);
            _tankRelatedPowerUps.Add(boost);
        }
    }

    private void DeactivatePowerUps()
    {
        foreach (var boost in _tankRelatedPowerUps)
            boost.Deactivate();
    }

    /// What is drawn on the tank itself goes out of sight with a cloaked model, and comes back with it.
    private void HideWhatIsCloaked()
    {
        var mode = _tankBody.VisualMode;
        if (mode == _prevVisualMode)
            return;
        _prevVisualMode = mode;
        var cloaked = mode == VisualMode.Cloak;
        foreach (var renderer in Object.GetAllBelow<Renderer>(inactive: !cloaked))
            renderer.Active = !cloaked;
    }

    private static EagerModifier<UniqueId, V> Cumulative<V>(V one) where V : ICumulative<V> => new(new DefaultCumulativeCalculator<V>(one));
}
