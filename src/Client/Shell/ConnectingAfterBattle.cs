using Duskroll.Data;

namespace Duskroll.Shell;

/// The way back from a battle in which a life was all one had.
public sealed class ConnectingAfterBattle : Connecting
{
    /// Where it was fought; none when the game doesn't know the map.
    public PlayData? LastBattlePlayData { get; set; }

    public override void Show(int step, bool showBackground, bool silent)
    {
        base.Show(step, showBackground, silent);
        if (step == 1 && LastBattlePlayData is { } play)
            Message = Texts.AfterBattle.GetLocalized(play.Mode.Title, play.MapSceneData.Name);
    }
}
