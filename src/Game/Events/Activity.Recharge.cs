using System.Globalization;
using Duskroll.Players;

namespace Duskroll.Events;

// Gifts for what was paid while it ran.
public sealed partial class Activity
{
    /// <summary>A version of the game that is too old takes no part.</summary>
    public bool IsAccRechargeActivityInTime =>
        totalRechargeActivity is { } activity && GetVersionInt(Participant?.GameVersion) >= GetVersionInt(activity.version)
            && IsOn(activity);

    public bool IsAccRechargeActivity => IsAccRechargeActivityInTime && App.UserProfile is { CurrentAccRecharge.isFake: false };

    public DateTime AccRechargeActivityEndTime => EndOf(totalRechargeActivity);

    /// <summary>The highest step that the player's payments have reached, in money; 0 for none.</summary>
    public float GetAccumulativeActivityLevel()
    {
        if (!IsAccRechargeActivity)
            return 0;
        var profile = App.UserProfile!;
        var total = Number(profile.CurrentAccRecharge.totalRecharge);
        return (profile.AvailableAccRechargePoolData?.contents ?? []).Select(step => Number(step.target))
            .LastOrDefault(target => total >= target);

        static float Number(string? text) =>
            float.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out var number) ? number : 0;
    }

    /// <summary>1.2.10 comes after 1.2.3.</summary>
    public static int GetVersionInt(string? version) =>
        int.TryParse(
            string.Concat((version ?? "").Split('.').Select(part => part.PadLeft(3, '0'))), CultureInfo.InvariantCulture, out var number)
            ? number
            : 0;
}
