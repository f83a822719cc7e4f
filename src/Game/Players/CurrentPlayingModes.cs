using Duskroll.Data;
using Duskroll.Players.Records;

namespace Duskroll.Players;

/// The modes, some with a map, that the server offers the player now.
public sealed class CurrentPlayingModes
{
    public List<PlayingMode> PlayingModes { get; } = [];

    public void Reset() => PlayingModes.Clear();

    public void AddPlayingMode(PlayingMode playingMode) => PlayingModes.Add(playingMode);

    public sealed class PlayingMode
    {
        private static readonly TimeSpan _announcement = TimeSpan.FromDays(1);

        public PlayingMode(UserProfile.PlayingMode record)
        {
            ModeData = GameData.Current.Modes.Get(record.modeId);
            PlayData = record.mapId is { } map
                ? GameData.Current.Plays.FirstOrDefault(play => play.MapSceneId == map && play.ModeId == record.modeId)
                : null;
            IsRotative = record.isRotative;
            StartDate = record.startDate;
            EndDate = record.endDate;
            Enable = record.enable ?? true;
            Priority = record.priority ?? int.MaxValue;
        }

        public ModeData? ModeData { get; }

        /// The one map that is played, or null for any of the mode's.
        public PlayData? PlayData { get; }

        /// Whether the mode comes and goes.
        public bool IsRotative { get; }

        public DateTime? StartDate { get; }

        public DateTime? EndDate { get; }

        public bool Enable { get; }

        /// The lowest is listed first.
        public int Priority { get; }

        public bool AllowSquad => ModeData is { IsTeam: true };

        public bool Unlocked => App.UserProfile?.IsPlayerLevelUnlocked(ModeData) == true;

        /// A mode that comes and goes can be played until a day before its start date.
        public bool Playable => IsRotative
            ? App.ServerTime < EndDate && StartDate - _announcement > App.ServerTime
            : Enable;
    }
}
