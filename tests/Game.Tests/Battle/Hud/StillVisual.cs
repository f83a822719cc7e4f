using Duskroll.Battle.Sim;

namespace Duskroll.Tests.Battle.Hud;

/// <summary>A tank's model whose state the test sets.</summary>
internal sealed class StillVisual : ServerTankVisual, ITankVisual
{
    public new VisualMode VisualMode { get; set; }

    public new bool Shooting { get; set; }

    public new float ShootElapsed { get; set; }

    public new float ShotTime => 1;
}
