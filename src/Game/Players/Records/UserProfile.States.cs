/*
 * Defines plain mutable state that UserProfile holds in its fields: ad and pack cycles and
 * recharge data in dictionaries, playing modes in a list, and the lucky draw as a single object.
 */
namespace Duskroll.Players.Records;

public sealed partial class UserProfile
{
    public sealed class AdState
    {
        public DateTime? cycleStartDate;
        public int cycleCount;
    }

    public sealed class PlayingMode
    {
        public UniqueId? modeId, mapId;
        public bool isRotative;
        public DateTime? startDate, endDate;
        public int? priority;
        public bool? enable;
    }

    public sealed class LuckDrawStates
    {
        public int count;
        public List<string> receivedRewards = [];
        public DateTime resetTime;
        public bool free;
        public DateTime freeResetTime;
    }

    public sealed class AccRechargeData
    {
        /// <summary>
        /// The total is text, so it must be parsed before calculating with it.
        /// </summary>
        public string totalRecharge = "0";
        public List<string> receivedRewards = [];
        public string poolId = "1";
        public bool isFake;
    }
}
