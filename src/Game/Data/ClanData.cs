
namespace Duskroll.Data;

/// <summary>The rules of the legions. Their members have levels from 1 to 5, the commander's.</summary>
[RecordFolder("clans/rules")]
public sealed class ClanData : DataRecord, IOverridable
{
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

    /// <summary>By how many levels somebody must stand above whom he promotes.</summary>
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

    /// <summary>A level of the player, like the next one; all others are levels in the legion.</summary>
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

    /// <summary>In hours, like the next one.</summary>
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

    /// <summary>For an unknown key one that lets nobody in.</summary>
    public Type GetType(int key) => Types.Find(type => type.key == key);

    /// <summary>Whether players may apply, and whether that lets them in at once.</summary>
    public struct Type
    {
        public int key;
        public bool allowApplication, autoJoin;
    }
}
