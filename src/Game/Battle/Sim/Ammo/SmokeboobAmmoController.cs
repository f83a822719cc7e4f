using Duskroll.Battle.Sim.Bots;
using Duskroll.Battle.Sim.Skills;
using Duskroll.Data;
using Duskroll.Engine.Multiplayer;

namespace Duskroll.Battle.Sim.Ammo;

/// <summary>Blinds the crew of the tank that it struck. For players that is only seen: the side that decides tells of it, and has bots
/// lose sight of the others.</summary>
public sealed class SmokeboobAmmoController : SpecialAmmoController
{
    public const string TemplateName = "SpecialAmmo/Smoke";

    /// <summary>What the overlay says to who was blinded.</summary>
    public static string EffectString => Texts.Blinded;

    /// <summary>Nothing is left to tell of after so many seconds.</summary>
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
