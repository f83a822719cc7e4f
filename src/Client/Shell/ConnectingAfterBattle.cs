using Duskroll.Data;

namespace Duskroll.Shell;

/// <summary>The way back from a battle in which a life was all one had.</summary>
public sealed class ConnectingAfterBattle : Connecting
{
    /// <summary>Where it was fought; none when the game doesn't know the map.</summary>
    public PlayData? LastBattlePlayData { get; set; }

    public override void Show(int step, bool showBackground, bool silent)
    {
        base.Show(step, showBackground, silent);
        if (step == 1 && LastBattlePlayData is { } play)
            Message = Texts.AfterBattle.GetLocalized(play.Mode.Title, play.MapSceneData.Name);
    }
}
