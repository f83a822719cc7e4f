/*
 * Numbers the reasons for an abuse report explicitly from 0 to 8, so reordering the members
 * doesn't change their values.
 */
namespace Duskroll.Server;

public enum AbuseReason
{
    RealLifeThreat = 0,
    ChildSolicitationOrViolence = 1,
    SexualObsceneOrVulgarContent = 2,
    HateSpeechOrDerogatoryReligiousReferences = 3,
    HarassmentOrStalking = 4,
    SpamOrAdvertising = 5,
    CheatOrHackInfo = 6,
    OffensiveLanguageOrContent = 7,
    ScrollingOrExcessiveChat = 8,
}
