namespace Duskroll.Players.Records;

/// <summary>Squads that prepare for a battle.</summary>
public sealed class FriendlyBattleParty
{
    public const int MaxMembers = 4;

    public sealed class Parties
    {
        public List<Party>? parties;

        /// <summary>The player's last squad that went into battle, with or without him.</summary>
        public UniqueId? fought;
    }

    public sealed class Party
    {
        public UniqueId party, modeId;
        public UniqueId? mapId;
        public List<Member>? members;

        public sealed class Member
        {
            public UniqueId publicId;
            public string? name;
            public UniqueId countryFlagId, rankId, levelId;
            public bool ready, leader, isAllMapsUnlocked;
            public List<UniqueId?>? battleDeck;
        }
    }
}
