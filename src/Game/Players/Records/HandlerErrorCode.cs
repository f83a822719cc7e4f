namespace Duskroll.Players.Records;

/// <summary>The server's own reasons for a refusal, beside the general codes.</summary>
public enum HandlerErrorCode
{
    UrInvalidToken = 444,
    UrNoAccountAssociated = 445,
    DurozAccountAlreadySynced = 446,
    UrFBAccountAlreadyAssociated = 447,
    UrGCAccountAlreadyAssociated = 448,
    MissingFields = 449,
    TournamentNotFound = 450,
    BotFlag = 451,
    LacksFuel = 452,
    CupIsOver = 453,

    // What a legion refuses.
    ClanNameNotAllowed = 460,
    ClanNameTaken = 461,
    InOtherClan = 462,
    NotInClan = 463,
    ClanGone = 464,
    ClanFull = 465,
    ClanClosed = 466,
    ClanRankTooLow = 467,
    ClanLevelTooLow = 468,

    /// <summary>The payload tells until when.</summary>
    ClanCooldown = 469,
    ClanRights = 470,
    WarNotNow = 471,

    /// <summary>The legions' common battle is full, or goes on.</summary>
    ClashNotNow = 472,
}
