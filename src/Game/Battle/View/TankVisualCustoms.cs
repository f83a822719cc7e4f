namespace Duskroll.Battle.View;

/// Owns the materials of one tank model.
public sealed partial class TankVisualCustoms : Component
{
    public enum VisualMode
    {
        Base = 0,
        Cloak = 1,
    }
}
