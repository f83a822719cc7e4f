using Duskroll.Data;

namespace Duskroll.Shell;

/// <summary>Progress screen of the connection that follows a battle with a single life.</summary>
public sealed class ConnectingAfterBattle : Connecting
{
    /// <summary>The battle's mode and map; null when the map is unknown.</summary>
    public PlayData? LastBattlePlayData { get; set; }

    public override void Show(int step, bool showBackground, bool silent)
    {
        base.Show(step, showBackground, silent);
        if (step == 1 && LastBattlePlayData is { } play)
            Message = Texts.AfterBattle.GetLocalized(play.Mode.Title, play.MapSceneData.Name);
    }
}
