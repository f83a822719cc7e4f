namespace Duskroll.Shell;

/// <summary>The server put the player out. He comes back when he asks for it.</summary>
public sealed class GameKick() : NoticeScreen(Texts.SignedOut)
{
    public void SetReason(App.KickReason reason) => (Headline, Sentence, Action) = reason == App.KickReason.MultipleConnection
        ? (Texts.TwoDrivers, Texts.TwoDriversMore, Texts.PlayHere)
        : (Texts.Kicked, Texts.KickedMore, Texts.ComeBack);
}
