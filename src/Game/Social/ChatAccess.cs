/*
 * Offers the rank achievements from the game data and a switch for announcing achievements in the
 * chat. The switch lives in the preferences as a number, and each assignment is also reported to
 * the analytics.
 */
using Duskroll.Data;
using Duskroll.Engine.Storage;
using Duskroll.Tracking;

namespace Duskroll.Social;

public static class ChatAccess
{
    private const string PublishKey = "PublishPlayerEventEnabled";

    extension(GameData data)
    {
        public List<AchievementManager.RankAchievement> RankAchievements => data.All<AchievementManager.RankAchievement>();
    }

    extension(App)
    {
        /// <summary>True when the player's achievements are announced in the chat.</summary>
        public static bool ChatPublishPlayerEventEnabled
        {
            // Without a stored value the default of 1 turns announcements on; a stored number
            // other than 1 reads as off.
            get => Host.Current.Get<Preferences>().GetInt(PublishKey, 1) == 1;
            set
            {
                Host.Current.Get<Preferences>().Set(PublishKey, value ? 1 : 0);
                Analytics.SendPublishPlayerEventEnabledEvent(value);
            }
        }
    }
}
