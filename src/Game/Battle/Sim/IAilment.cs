namespace Duskroll.Battle.Sim;

/// <summary>What is seen of a lasting harm on a tank. It hangs somewhere on the tank's body until it is over, or cured.</summary>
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
