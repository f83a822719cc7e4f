/*
 * Intercepts hits on the tank and, by chance, takes a random share off those whose source allows
 * protection, then reports the activation.
 */
namespace Duskroll.Battle.Sim.Skills;

/// <summary>Reduces the damage of some hits.</summary>
public sealed class ProtectionSkillController : SkillControllerBase
{
    protected override void OnReady()
    {
        base.OnReady();
        Tank.EventPostHitInterceptor += InterceptHitProtection;
        ListenActivation();
    }

    private void InterceptHitProtection(Hit hit)
    {
        if (!hit.Source.ActivatesProtection || Host.Random.Value >= Data.Protection.Chance)
            return;
        // Rounded up in the tank's favour: a share of 0.25 of 10 damage removes 3 and leaves 7.
        hit.Damage -= (int)MathF.Ceiling(Data.Protection.Armor.RandomValue() * hit.Damage);
        NotifyActivation(true);
    }
}
