using Duskroll.Events;

namespace Duskroll.Server.Configuration;

// Timed activities. The game has no defaults for them: an activity that the server's configuration lacks is over.
internal sealed partial class Injection
{
    public Activity ReadActivities()
    {
        var activity = new Activity();
        WriteActivities(activity);
        return activity;
    }

    private void WriteActivities(Activity activity)
    {
        if (_told.activity is { } told)
        {
            activity.TakeOver(told);
            if (told.multiPacksActivity is { } packs)
                (activity.multiPacksActivity = new()).Create(packs);
            else
                activity.multiPacksActivity.Enable = false;
            if (told.pointsStore is { } store)
                activity.pointsStore = new(store, _data.PlayerLevels.Get(store.unlockLevel));
            else
                activity.pointsStore.Enable = false;
        }
        activity.newCheckInRewards = _told.newCheckInRewards ?? activity.newCheckInRewards;
        activity.luckDraw = _told.luckDraw ?? activity.luckDraw;
        activity.militaryMerit = _told.militaryMerit ?? activity.militaryMerit;
        // Null when the tower was closed while the game runs.
        (activity.fortuneTowerConfig, activity.fortuneTowerRewards) = (_told.fortuneTower?.config, _told.fortuneTower?.rewards);
    }
}
