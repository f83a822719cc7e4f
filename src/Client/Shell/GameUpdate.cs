using Duskroll.Services;

namespace Duskroll.Shell;

/// The server has moved on: only a newer version of the game may talk to it.
public sealed class GameUpdate : NoticeScreen
{
    public GameUpdate() : base(Texts.NewVersion) =>
        (Headline, Sentence, Pressed) = (Texts.NewTracks, Texts.NewTracksMore, OpenUpdateURL);

    /// Where the game is to be had.
    public void OpenUpdateURL() => AppRater.OpenAppPage();

    /// The server tells the address, if there is one.
    protected override void OnEnabled()
    {
        base.OnEnabled();
        Action = AppRater.StoreUrl == "" ? "" : Texts.Update;
    }
}
