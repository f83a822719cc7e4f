using Duskroll.Data;
using Duskroll.Players.Records;

namespace Duskroll.Players;

/// <summary>The game modes that the server currently offers to the player, some of them with a fixed map.</summary>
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

        /// <summary>The mode's fixed map; null when any of its maps can be played.</summary>
        public PlayData? PlayData { get; }

        /// <summary>True for a mode that is only available at times.</summary>
        public bool IsRotative { get; }

        public DateTime? StartDate { get; }

        public DateTime? EndDate { get; }

        public bool Enable { get; }

        /// <summary>Sort order: the lowest comes first.</summary>
        public int Priority { get; }

        public bool AllowSquad => ModeData is { IsTeam: true };

        public bool Unlocked => App.UserProfile?.IsPlayerLevelUnlocked(ModeData) == true;

        /// <summary>A rotating mode can be played until a day before its start date.</summary>
        public bool Playable => IsRotative
            ? App.ServerTime < EndDate && StartDate - _announcement > App.ServerTime
            : Enable;
    }
}
