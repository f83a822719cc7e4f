/*
 * Picks a localized text for the error code of a refused legion request and fills in the time left
 * to wait. LegionRequests hands Describe to the server client, which can then word refusals
 * itself.
 */
using Duskroll.Players.Records;

namespace Duskroll.Social.Legions;

/// <summary>Messages for errors of legion requests.</summary>
internal static class LegionRefusals
{
    /// <summary>
    /// A missing error, payload or code becomes null and, like an unlisted code, gets the general
    /// text. The time is until minus the server's time, so an until 90 seconds ahead gives 90
    /// seconds; without one the difference is zero.
    /// </summary>
    public static string Describe(Error? refusal) => ((HandlerErrorCode?)refusal?.payload?.code switch
    {
        HandlerErrorCode.ClanNameNotAllowed => Texts.NameNotAllowed,
        HandlerErrorCode.ClanNameTaken => Texts.NameTaken,
        HandlerErrorCode.InOtherClan => Texts.InOtherLegion,
        HandlerErrorCode.NotInClan => Texts.NotInLegion,
        HandlerErrorCode.ClanGone => Texts.LegionGone,
        HandlerErrorCode.ClanFull => Texts.LegionFull,
        HandlerErrorCode.ClanClosed => Texts.LegionClosed,
        HandlerErrorCode.ClanRankTooLow => Texts.RankTooLow,
        HandlerErrorCode.ClanLevelTooLow => Texts.LevelTooLow,
        HandlerErrorCode.ClanCooldown => Texts.WaitToAsk,
        HandlerErrorCode.ClanRights => Texts.NoRight,
        HandlerErrorCode.WarNotNow => Texts.NotNow,
        HandlerErrorCode.ClashNotNow => Texts.ClashNotNow,
        _ => Texts.DidNotWork,
    }).GetLocalized(Utils.FormatTimeSpanInText((refusal?.payload?.until ?? App.ServerTime) - App.ServerTime));
}
