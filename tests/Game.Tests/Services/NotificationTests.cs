/*
 * Checks that the planned notifications are rebuilt at pause, return and quit. Those of registered
 * schedulers are planned only while the player is away.
 */
using Duskroll.Engine.Platform;
using Duskroll.Services.Modules;
using Duskroll.Tests.Core;

namespace Duskroll.Tests.Services;

public sealed class NotificationTests : RunTest
{
    [Fact]
    public void WhatIsToBeShownIsMadeAnewWheneverTheGameGoes()
    {
        var planned = new KeptNotifications();
        Host.Get<PlatformServices>().Notifications = planned;
        Notifications.RegisterLocalScheduler(Chests);
        // Registering the same scheduler twice must count once.
        Notifications.RegisterLocalScheduler(Chests);
        Notifications.RegisterCustomRetentationMessages(() => [new() { message = "Come back" }]);
        Frame();
        Assert.Equal(Enumerable.Range(1, 8).Select(d => ($"retention{d}", "Come back", TimeSpan.FromDays(d))), planned.Planned);
        Host.SetPaused(true);
        Assert.Equal(("chest", "Ready", TimeSpan.FromHours(1)), planned.Planned[0]);
        // Eight daily messages and one chest. "late" is dropped because its time isn't in the
        // future.
        Assert.Equal(9, planned.Planned.Count);
        Host.SetPaused(false);
        Assert.Equal(8, planned.Planned.Count);
        Notifications.RegisterCustomRetentationMessages(() => null);
        Host.Quit();
        // Null withdraws the eight daily messages, so only the chest remains.
        Assert.Single(planned.Planned);

        static IEnumerable<Notifications.GameNotification> Chests() =>
        [
            new() { analyticsId = "chest", message = "Ready", fireUTCDate = AppDateTime.UtcNow.AddHours(1) },
            new() { analyticsId = "late", message = "Too late", fireUTCDate = AppDateTime.UtcNow },
        ];
    }
}
