namespace Duskroll.Battle.Entry;

/// <summary>Formats wins and losses of a cup run, such as 2/5, with colours.</summary>
public static class RunTexts
{
    public static string Wins(int value, int goal) => $"<color=#60ff00FF>{value}</color><color=#FFFFFFFF>/{goal}</color>";

    /// <summary>Paler before the run has begun.</summary>
    public static string Losses(int value, int goal, bool hasBegun = true) =>
        $"<color={(hasBegun ? "#ff0000FF" : "#c62a20FF")}>{value}</color><color=#FFFFFFFF>/{goal}</color>";
}
