using Duskroll.Battle.Sim.Skills;
using Duskroll.Data;
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Multiplayer;

namespace Duskroll.Battle.Sim;

// Effects of skills, cards and pickups on the tank.
public sealed partial class TankController
{
    private readonly List<TankRelatedPowerUp> _tankRelatedPowerUps = [];

    /// <summary>Seconds left of each boost when this client joined.</summary>
    private readonly List<float> _receivedBoosts = [];
    private AmmoSkillBaseController? _ammoSkillController;
    private VisualMode _prevVisualMode;

    public TankEffects Effects { get; } = new();

    private TankData.AttributesChange CustomsChange => _tank?.CustomsAttributesChange ?? TankData.AttributesChange.One;

    public List<SkillControllerBase> CurrentSkills => Object.GetAllBelow<SkillControllerBase>();

    [Unused]
    public VisualMode CurrentMode => Effects.IsCloaked ? VisualMode.Cloak : VisualMode.Base;

    /// <summary>True while the tank is cloaked or its model still fades in: shells and bots ignore it.</summary>
    public bool IsInvisible => Effects.IsCloaked || _tankBody.VisualMode == VisualMode.Cloak;

    /// <summary>Recalculates the current attributes. Energy, shells and reload progress are unchanged.</summary>
    public void CacheAttributes() =>
        CurrentAttributes = BaseAttributes * Effects.ChangeWith(CustomsChange, TankData.AttributesChange.One);

    /// <summary>Combines all current changes, and those for the next shot, with the ammo's.</summary>
    public TankData.AttributesChange ShotChangeWith(in TankData.AttributesChange ammo) =>
        Effects.ChangeWith(CustomsChange * Effects.NextShotModifiers.Current, ammo);

    public bool HasSkill(SkillData skillData) => GetSkill(skillData.UniqueId) != null;

    public SkillControllerBase? GetSkill(UniqueId skillId) => CurrentSkills.Find(s => s.Data.UniqueId == skillId);

    /// <summary>Adds a skill; ignored when the tank has it already.</summary>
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

    /// <summary>Adds the skills of the equipped special ammo, all handled by one controller.</summary>
    public void AddAmmoSkill()
    {
        if (UserProfile?.EquippedAmmoDatas is not { } ammos)
        {
            Log.Error($"Player {UserId} has no ammo slots");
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

    /// <summary>Starts the boost of a pickup.</summary>
    public void ActivatePowerUp(ItemType type) => _tankRelatedPowerUps.Find(p => p.PowerUpData.ItemType == type)?.Activate();

    public void ApplyCloak(bool isEnemy) => _tankBody.ApplyCloak(isEnemy);

    public void RemoveCloak() => _tankBody.RemoveCloak();

    private void AddPowerUps()
    {
        foreach (var data in _networkManager.PowerUps)
        {
            var boost = Object.Add(new TankRelatedPowerUp(data, this, _gameHud));
            boost.OnActivated += d => Effects.PowerUpDropAttributeModifiers.Put(d.UniqueId, d.AttributesChange);
            boost.OnDeactivated += d => Effects.PowerUpDropAttributeModifiers.Remove(d.UniqueId);
            _tankRelatedPowerUps.Add(boost);
        }
    }

    /// <summary>Writes what clients that joined earlier know from events: the last killer, the skill's streak and the boosts.</summary>
    private void WriteEffects(NetworkWriter writer)
    {
        writer.Write(WhoKilledMe);
        writer.Write((byte)(FindTechSkill()?.Streak ?? 0));
        foreach (var boost in _tankRelatedPowerUps)
            writer.Write(boost.TimeLeft);
    }

    private void ReadEffects(NetworkReader reader)
    {
        WhoKilledMe = reader.ReadInt16();
        var streak = reader.ReadByte();
        FindTechSkill()?.ShowStreak(streak);
        foreach (var _ in _tankRelatedPowerUps)
            _receivedBoosts.Add(reader.ReadFloat());
    }

    private SkillControllerBase? FindTechSkill() =>
        UserProfile?.EquippedTechSkill is { } skill ? GetSkill(skill.UniqueId) : null;

    /// <summary>Continues the boosts that the local player's tank had before this client joined.</summary>
    private void ResumeBoosts()
    {
        for (var i = 0; i < _receivedBoosts.Count; i++)
        {
            if (_receivedBoosts[i] > 0)
                _tankRelatedPowerUps[i].Activate(_receivedBoosts[i]);
        }
    }

    private void DeactivatePowerUps()
    {
        foreach (var boost in _tankRelatedPowerUps)
            boost.Deactivate();
    }

    /// <summary>Hides renderers attached to the tank together with its cloaked model.</summary>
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
}
