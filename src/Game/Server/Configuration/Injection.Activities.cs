using Duskroll.Events;

namespace Duskroll.Server.Configuration;

// What runs for a time. Nothing of it is built in, so an activity that the server no longer tells of is over.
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
        // It may have closed while the game runs.
        (activity.fortuneTowerConfig, activity.fortuneTowerRewards) = (_told.fortuneTower?.config, _told.fortuneTower?.rewards);
    }
}
