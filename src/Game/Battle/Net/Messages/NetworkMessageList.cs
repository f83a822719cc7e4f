/*
 * Sends a batch of struct records as a count followed by the records. They sit in a fixed array of
 * which only the first Count entries are valid, so the indexer, the enumerator and Serialize stop
 * there. Deserialize replaces the contents instead of adding to them.
 */
using System.Collections;
using Duskroll.Engine.Multiplayer;

namespace Duskroll.Battle.Net.Messages;

/// <summary>A batch of at most 20 records; further ones are dropped with a warning.</summary>
public sealed class NetworkMessageList<T> : INetworkRecord, IReadOnlyList<T> where T : struct, INetworkRecord
{
    public const int MaxBuffer = 20;

    private readonly T[] _events = new T[MaxBuffer];

    public int Count { get; private set; }

    /// <summary>
    /// An index from Count to 19 would reach an unused slot, so it throws instead of returning a
    /// default record.
    /// </summary>
    public T this[int index] => index < Count ? _events[index] : throw new ArgumentOutOfRangeException(nameof(index));

    public void Add(T item)
    {
        if (Count == MaxBuffer)
            WarnOfMore();
        else
            _events[Count++] = item;
    }

    public void Clear()
    {
        Array.Clear(_events);
        Count = 0;
    }

    public void Serialize(NetworkWriter writer)
    {
        writer.Write(Count);
        for (var i = 0; i < Count; i++)
            _events[i].Serialize(writer);
    }

    /// <summary>Reads all announced records, including those beyond the limit, so that the reader's position stays correct.</summary>
    public void Deserialize(NetworkReader reader)
    {
        var count = reader.ReadCount();
        Clear();
        for (var i = 0; i < count; i++)
        {
            // With 23 announced records, 0 to 19 are stored and 20 to 22 are read but discarded.
            var item = reader.Read<T>();
            if (i < MaxBuffer)
                Add(item);
        }
        // Add never sees the surplus, so the warning is given here, once per message.
        if (count > MaxBuffer)
            WarnOfMore();
    }

    public IEnumerator<T> GetEnumerator()
    {
        for (var i = 0; i < Count; i++)
            yield return _events[i];
    }

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    private static void WarnOfMore() => Host.Current.Get<LogLimit>().Write(
        Log.Level.Warning, $"More than {MaxBuffer} {typeof(T).Name} in one message: the rest is lost");
}
