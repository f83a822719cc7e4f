namespace Duskroll.Battle.Sim;

/// <summary>Visual effect of a lasting harm, attached to the tank's body until it ends or is cured.</summary>
public interface IAilment
{
    Ailment Kind { get; }

    void End();
}

public enum Ailment
{
    Burning,
    Frozen,
}
