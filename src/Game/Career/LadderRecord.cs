using Duskroll.Data;

namespace Duskroll.Career;

/// <summary>A step of a progression, such as a rank or level; compared by its threshold.</summary>
public abstract class LadderRecord<TSelf> : DataRecord, ITitled, IOverridable, IComparable<TSelf>
    where TSelf : LadderRecord<TSelf>
{
    public abstract string Title { get; }

    /// <summary>Sort key of the records.</summary>
    private protected abstract int Order { get; }

    public int CompareTo(TSelf? other) => other == null ? 1 : Order - other.Order;

    public static bool operator >(LadderRecord<TSelf> a, LadderRecord<TSelf> b) => a.Order - b.Order > 0;

    public static bool operator >=(LadderRecord<TSelf> a, LadderRecord<TSelf> b) => a.Order - b.Order >= 0;

    public static bool operator <(LadderRecord<TSelf> a, LadderRecord<TSelf> b) => a.Order - b.Order < 0;

    public static bool operator <=(LadderRecord<TSelf> a, LadderRecord<TSelf> b) => a.Order - b.Order <= 0;
}
