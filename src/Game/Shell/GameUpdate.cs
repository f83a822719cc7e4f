using Duskroll.Engine.Web;
using Duskroll.Services;

namespace Duskroll.Shell;

/// The server has moved on: only a newer version of the game may talk to it.
public sealed class GameUpdate : NoticeScreen
{
    public GameUpdate() : base(Texts.NewVersion) =>
        (Headline, Sentence, Action, Pressed) = (Texts.NewTracks, Texts.NewTracksMore, Texts.Update, OpenUpdateURL);

    /// Where the game is to be had.
    public void OpenUpdateURL() => Host.Get<Browser>().Open(AppRater.GooglePlayUrl);
}
