namespace Duskroll.Players.Records;

/// The server's own reasons for a refusal, beside the general codes.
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
}
