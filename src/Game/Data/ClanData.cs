namespace Duskroll.Data;

/// <summary>Rules for clans. Members have ranks from 1 to 5, which is the owner's.</summary>
[RecordFolder("clans/rules")]
public sealed class ClanData : DataRecord, IOverridable
{
    public const int OwnerLevel = 5;

    /// <summary>Highest rank to which a member can be promoted.</summary>
    public const int HighestMemberLevel = 4;

    public const int LowestLevel = 1;

    /// <summary>Lowest rank that decides whether the clan takes part in wars.</summary>
    public const int LevelToDecideOnWar = 4;

    public const int MaxDescriptionLength = 160;

    /// <summary>Number of letters from which on clans can be searched for.</summary>
    public const int MinTermLength = 3;

    private Tunable<int> _maxMembers;
    private Tunable<int> _minLevelToAcceptApplication;
    private Tunable<int> _minLevelToCreateInvitation;
    private Tunable<int> _minLevelOffsetToPromoteMember;
    private Tunable<int> _minLevelOffsetToDemoteMember;
    private Tunable<int> _minLevelOffsetToRemoveMember;
    private Tunable<int> _minLevelToRemoveMember;
    private Tunable<int> _minLevelToJoinClan;
    private Tunable<int> _minLevelToCreateClan;
    private Tunable<int> _cooldownAfterDeny;
    private Tunable<int> _cooldownAfterDelete;
    private Tunable<List<Type>> _types = new([]);

    public int MaxMembers
    {
        get => _maxMembers.Value;
        set => _maxMembers.Value = value;
    }

    public int MinLevelToAcceptApplication
    {
        get => _minLevelToAcceptApplication.Value;
        set => _minLevelToAcceptApplication.Value = value;
    }

    public int MinLevelToCreateInvitation
    {
        get => _minLevelToCreateInvitation.Value;
        set => _minLevelToCreateInvitation.Value = value;
    }

    /// <summary>How many ranks a member must be above the one whom he promotes.</summary>
    public int MinLevelOffsetToPromoteMember
    {
        get => _minLevelOffsetToPromoteMember.Value;
        set => _minLevelOffsetToPromoteMember.Value = value;
    }

    public int MinLevelOffsetToDemoteMember
    {
        get => _minLevelOffsetToDemoteMember.Value;
        set => _minLevelOffsetToDemoteMember.Value = value;
    }

    public int MinLevelOffsetToRemoveMember
    {
        get => _minLevelOffsetToRemoveMember.Value;
        set => _minLevelOffsetToRemoveMember.Value = value;
    }

    public int MinLevelToRemoveMember
    {
        get => _minLevelToRemoveMember.Value;
        set => _minLevelToRemoveMember.Value = value;
    }

    /// <summary>This and the next value are player levels; all others are ranks in the clan.</summary>
    public int MinLevelToJoinClan
    {
        get => _minLevelToJoinClan.Value;
        set => _minLevelToJoinClan.Value = value;
    }

    public int MinLevelToCreateClan
    {
        get => _minLevelToCreateClan.Value;
        set => _minLevelToCreateClan.Value = value;
    }

    /// <summary>Cooldown in hours, like the next value.</summary>
    public int CooldownAfterDeny
    {
        get => _cooldownAfterDeny.Value;
        set => _cooldownAfterDeny.Value = value;
    }

    public int CooldownAfterDelete
    {
        get => _cooldownAfterDelete.Value;
        set => _cooldownAfterDelete.Value = value;
    }

    public List<Type> Types
    {
        get => _types.Value;
        set => _types.Value = value;
    }

    /// <summary>Returns a type that admits nobody for an unknown key.</summary>
    public Type GetType(int key) => Types.Find(type => type.key == key);

    /// <summary>Whether players may apply, and whether they are admitted automatically.</summary>
    public struct Type
    {
        public int key;
        public bool allowApplication, autoJoin;
    }
}
