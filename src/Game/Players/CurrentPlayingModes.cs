using Duskroll.Data;
using Duskroll.Players.Records;

namespace Duskroll.Players;

/// <summary>The modes, some with a map, that the server offers the player now.</summary>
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

        /// <summary>The one map that is played, or null for any of the mode's.</summary>
        public PlayData? PlayData { get; }

        /// <summary>Whether the mode comes and goes.</summary>
        public bool IsRotative { get; }

        public DateTime? StartDate { get; }

        public DateTime? EndDate { get; }

        public bool Enable { get; }

        /// <summary>The lowest is listed first.</summary>
        public int Priority { get; }

        public bool AllowSquad => ModeData is { IsTeam: true };

        public bool Unlocked => App.UserProfile?.IsPlayerLevelUnlocked(ModeData) == true;

        /// <summary>A mode that comes and goes can be played until a day before its start date.</summary>
        public bool Playable => IsRotative
            ? App.ServerTime < EndDate && StartDate - _announcement > App.ServerTime
            : Enable;
    }
}
