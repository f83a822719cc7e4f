using Duskroll.Garage;

namespace Duskroll.Players;

public sealed partial class LocalProfile
{
    /// What is held for a time only.
    public interface IExpirable
    {
        DateTime ExpireTime { get; set; }

        TimeSpan Duration { get; }
    }
}
