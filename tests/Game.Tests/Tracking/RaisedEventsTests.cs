using System.Reflection;
using System.Text.RegularExpressions;
using Duskroll.Battle.Net;
using Duskroll.Tracking;

namespace Duskroll.Tests.Tracking;

/// <summary>An event of the catalogue that nobody raises tells whoever reads the reports that nothing happens.</summary>
public sealed class RaisedEventsTests
{
    /// <summary>These wait for what they report. Whoever builds it raises them and takes them off this list.</summary>
    private static readonly string[] _waiting =
    [
        // Known to those who read the reports, but nothing in the game leads to them.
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
            // The catalogue's own file calls some without its name.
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
