namespace Duskroll.Battle.Entry;

/// <summary>How much of how much, in the colours of a cup's wins and losses.</summary>
public static class RunTexts
{
    public static string Wins(int value, int goal) => $"<color=#60ff00FF>{value}</color><color=#FFFFFFFF>/{goal}</color>";

    /// <summary>Before the run has begun they are paler.</summary>
    public static string Losses(int value, int goal, bool hasBegun = true) =>
        $"<color={(hasBegun ? "#ff0000FF" : "#c62a20FF")}>{value}</color><color=#FFFFFFFF>/{goal}</color>";
}
