/*
 * Asks about a clan's current and past wars, and about the player's rewards for them. Questions
 * about a clan mostly go through AskAbout, which names only the clan, while the reward requests
 * carry no body of their own.
 */
using Duskroll.Players.Records;
using Duskroll.Players.Records.Clans;
using Duskroll.Server.Routes;

namespace Duskroll.Server;

/// <summary>Clan wars and their rewards.</summary>
public sealed partial class MetagameHandlerClient
{
    /// <summary>
    /// Sent as the limit together with offset 0, so GetLastClanWarsResults requests a single page
    /// of at most 10 wars.
    /// </summary>
    private const int ShownWars = 10;

    /// <summary>Returns null when the clan is in no war.</summary>
    public NetworkCoroutineTask<UserProfile.ClanWar?> GetCurrentClanWar(UniqueId clanId) =>
        Ask(
            UserHandler.GetCurrentClanWar, Hold.Nothing,
            () => CreateMessage(("clanId", clanId)),
            static reply => Member<UserProfile.ClanWar?>(reply, "clanWar"));

    public NetworkCoroutineTask<ClanWarContributions?> GetClanWarContributions(UniqueId clanId) =>
        AskAbout<ClanWarContributions>(UserHandler.GetClanWarContributions, ("clanId", clanId));

    public NetworkCoroutineTask<ClanWarResults?> GetLastClanWarsResults(UniqueId clanId) =>
        AskAbout<ClanWarResults>(UserHandler.GetLastClanWarBattles, ("offset", 0), ("limit", ShownWars), ("clanId", clanId));

    public NetworkCoroutineTask<ClanWarRewardsSummary?> GetClanWarRewards() =>
        Ask<ClanWarRewardsSummary>(UserHandler.GetClanWarReward, Hold.Nothing);

    /// <summary>
    /// Takes no war or clan id; GetClanWarRewards asks for the summary through a separate route.
    /// </summary>
    public NetworkCoroutineTask<ClanWarRewards?> ClaimClanWarRewards() => Ask<ClanWarRewards>(UserHandler.ClaimClanWarReward, Hold.Nothing);
}
