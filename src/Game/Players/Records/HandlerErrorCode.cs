namespace Duskroll.Players.Records;

/// <summary>The game's own error codes in a refusal.</summary>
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

    // Clans.
    ClanNameNotAllowed = 460,
    ClanNameTaken = 461,
    InOtherClan = 462,
    NotInClan = 463,
    ClanGone = 464,
    ClanFull = 465,
    ClanClosed = 466,
    ClanRankTooLow = 467,
    ClanLevelTooLow = 468,

    /// <summary>The payload contains the end of the cooldown.</summary>
    ClanCooldown = 469,
    ClanRights = 470,
    WarNotNow = 471,

    /// <summary>The clans' joint battle is full or in progress.</summary>
    ClashNotNow = 472,
}
