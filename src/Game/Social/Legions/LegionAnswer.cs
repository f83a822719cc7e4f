using Duskroll.Players.Records;

namespace Duskroll.Social.Legions;

/// What the server said to a wish about a legion; it can be read as a plain yes or no.
public readonly record struct LegionAnswer(bool IsDone, Error? Refusal = null)
{
    /// For the player to read.
    public string Why => Describe(Refusal);

    public static implicit operator bool(LegionAnswer answer) => answer.IsDone;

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
        _ => Texts.DidNotWork,
    }).GetLocalized(Utils.FormatTimeSpanShorter((refusal?.payload?.until ?? App.ServerTime) - App.ServerTime));
}
