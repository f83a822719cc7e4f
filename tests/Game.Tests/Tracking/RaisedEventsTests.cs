using System.Reflection;
using System.Text.RegularExpressions;
using Duskroll.Battle.Net;
using Duskroll.Tracking;

namespace Duskroll.Tests.Tracking;

/// <summary>Each event in the catalogue must be raised somewhere, or reports would show that it never happens.</summary>
public sealed class RaisedEventsTests
{
    /// <summary>Events whose feature doesn't exist yet. Whoever builds it raises the event and removes it here.</summary>
    private static readonly string[] _waiting =
    [
        // Known to the evaluation of the reports, but the game has no such feature.
        "ConnectedToGate", "GotServerTime", "LeaveGame", "MetagameTutorial2", "MetagameTutorial3", "MetagameTutorial10",
        "MetagameTutorial11", "MetagameTutorial12",
        "ShowLikeGamePopup", "ReviewStarsGiven", "CrossRewardHasReward", "CrossRewardCollectReward",
        "RemoteNotificationsAccepted", "RemoteNotificationsRegistrationError", "RemoteNotificationTokenSent", "RemoteNotificationReceived",
    ];

    [Fact]
    public void EveryEventIsRaisedOrWaitsForWhatItReports()
    {
        var sources = GameSources.Files.Select(File.ReadAllText).ToList();
        var called = sources.SelectMany(static text => Regex.Matches(text, @"(?<=\bAnalytics\.)\w+").Select(static match => match.Value))
            // Within the catalogue's own file, events are raised without the class name.
            .Concat(sources.Where(static text => text.Contains("partial class Analytics", StringComparison.Ordinal))
                .SelectMany(
                    static text => Regex.Matches(text, @"(?<=^ {8,}|=> )\w+(?=\()", RegexOptions.Multiline)
                        .Select(static match => match.Value)))
            .ToHashSet();
        var events = new[] { typeof(Analytics), typeof(BattleReports) }
            .SelectMany(static type => type.GetMethods(BindingFlags.Public | BindingFlags.Static | BindingFlags.DeclaredOnly))
            .Where(static method => !method.IsSpecialName).Select(static method => method.Name).Distinct();
        var silent = events.Where(name => !called.Contains(name)).ToHashSet();
        Assert.Equal([], silent.Except(_waiting));
        Assert.Equal([], _waiting.Except(silent));
    }
}
