/*
 * Registers a template for each skill behaviour under "Skills/" plus its name. Making one creates
 * a new controller, takes its scene object and, if a template of the same name exists under the
 * effects prefix, adds that as a child. The controller itself is set up later, through SetUp.
 */
using Duskroll.Core.Managers;

namespace Duskroll.Battle.Sim.Skills;

/// <summary>Templates of the skills' behaviour, by the names in the skill records.</summary>
public static class SkillTemplates
{
    /// <summary>Prefix of the templates with visuals and sounds, which exist only on clients.</summary>
    public const string Effects = "Skill Effects/";

    public static void Register(Templates templates)
    {
        // These names are looked up as text, so renaming a class is harmless but renaming a
        // template breaks the records that refer to it.
        Add("SpawnBonus", static () => new SpawnBonusSkillController());
        Add("EnergyBonus", static () => new EnergyBonusSkillController());
        Add("ChargeBonus", static () => new ChargeBonusSkillController());
        Add("HitBonus", static () => new HitBonusSkillController());
        Add("DpsBalance", static () => new DPSBalanceSkillController());
        Add("Regeneration", static () => new RegenerationSkillController());
        Add("LifeSaving", static () => new LifeSavingSkillController());
        Add("Protection", static () => new ProtectionSkillController());
        Add("SpawnPowerUp", static () => new SpawnPowerUpSkillController());
        Add("HitPowerUp", static () => new HitPowerUpSkillController());
        Add("KillPowerUp", static () => new KillPowerUpSkillController());
        Add("SpecialAmmo", static () => new SpecialAmmoSkillController());
        // Classify can only be set during initialization, so it is chosen here.
        Add("Ammo", static () => new AmmoSkillBaseController { Classify = SkillClassify.Ammo });
        Add("Blindness", static () => new BlindnessDebuffController { Classify = SkillClassify.Ammo });

        void Add(string name, Func<SkillControllerBase> make) => templates.Register(new Template($"Skills/{name}", () =>
        {
            var made = make().Object;
            // Looked up when the skill is made, not when it is registered, so effects may be
            // registered later. Without them the skill works unseen.
            if (templates.Find(Effects + name)?.Make() is { } effects)
                made.AddChild(effects);
            return made;
        }));
    }
}
