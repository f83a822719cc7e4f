using Duskroll.Battle.Sim.Bots;
using Duskroll.Battle.Sim.Skills;
using Duskroll.Data;
using Duskroll.Engine.Multiplayer;

namespace Duskroll.Battle.Sim.Ammo;

/// <summary>Blinds the crew of the tank that was hit. For players the effect is only visual; the authority also blinds bots.</summary>
public sealed class SmokeboobAmmoController : SpecialAmmoController
{
    public const string TemplateName = "SpecialAmmo/Smoke";

    /// <summary>Text shown to a blinded player.</summary>
    public static string EffectString => Texts.Blinded;

    /// <summary>Seconds until the network object is removed.</summary>
    public required float Lifetime { get; init; }

    protected override float ShownTime => Lifetime;

    public override float WorthAgainst(TankController target) => 0.08f;

    public override void ReadState(NetworkReader reader, bool initial)
    {
        base.ReadState(reader, initial);
        Show();
    }

    protected override void AttachTarget(TankController target)
    {
        base.AttachTarget(target);
        if (GameData.Current.Skills.Get(BlindnessDebuffController.SkillId) is not { } blindness)
            return;
        if (RunSimulation)
            target.Get<AIController>()?.Blind(blindness.cdTime.ColdTime);
        if (!target.Role.Presents)
            return;
        if (target.GetSkill(blindness.UniqueId) is BlindnessDebuffController blind)
            blind.ResetEffectTime();
        else
            target.AddSkill(blindness);
    }

    protected override void OnCreated() => After(Lifetime, () =>
    {
        if (RunSimulation)
            Finish();
    });
}
