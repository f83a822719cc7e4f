namespace Duskroll.Shell;

/// <summary>Screen for a player who was kicked by the server. Its button reconnects.</summary>
public sealed class GameKick() : NoticeScreen(Texts.SignedOut)
{
    public void SetReason(App.KickReason reason) => (Headline, Sentence, Action) = reason == App.KickReason.MultipleConnection
        ? (Texts.TwoDrivers, Texts.TwoDriversMore, Texts.PlayHere)
        : (Texts.Kicked, Texts.KickedMore, Texts.ComeBack);
}
