/*
 * Keeps a ring of nodes in which the last one points on to the first, so that only Head is stored
 * and Tail is the node before it. Every insertion goes through Link and every single removal
 * through Unlink, which keep Count and the ring in step. Searches walk the ring from Head with the
 * list's comparer, while nodes themselves are compared by reference. An empty list has a null Head
 * and a Count of 0.
 */
using System.Collections;

namespace Duskroll.Core.Unused;

/// <summary>A circular doubly linked list.</summary>
public sealed class CircularLinkedList<T> : ICollection<T>
{
    private readonly IEqualityComparer<T> _comparer;

    public CircularLinkedList() : this(EqualityComparer<T>.Default)
    {
    }

    public CircularLinkedList(IEnumerable<T>? collection) : this(collection, EqualityComparer<T>.Default)
    {
    }

    public CircularLinkedList(IEqualityComparer<T> comparer) : this(null, comparer)
    {
    }

    /// <summary>
    /// A null collection gives an empty list, but a null comparer is refused.
    /// </summary>
    public CircularLinkedList(IEnumerable<T>? collection, IEqualityComparer<T> comparer)
    {
        ArgumentNullException.ThrowIfNull(comparer);
        _comparer = comparer;
        foreach (var item in collection ?? [])
            AddLast(item);
    }

    public Node? Head { get; private set; }

    public Node? Tail => Head?.Previous;

    public int Count { get; private set; }

    public bool IsReadOnly => false;

    /// <summary>
    /// Walks forward from Head, so the cost grows with the index. An empty list refuses every
    /// index, which is why Head can't be null after the check.
    /// </summary>
    public Node this[int index]
    {
        get
        {
            if (index < 0 || index >= Count)
                throw new ArgumentOutOfRangeException(nameof(index));
            var node = Head!;
            while (index-- > 0)
                node = node.Next;
            return node;
        }
    }

    public Node? Find(T item) => Nodes(forward: true).FirstOrDefault(n => _comparer.Equals(n.Value, item));

    public bool Contains(T item) => Find(item) != null;

    public void Add(T item) => AddLast(item);

    public void AddLast(T item) => Link(item, Tail);

    /// <summary>
    /// First and last are the same place in the ring, between Tail and Head; only moving Head to
    /// the new node makes it the first.
    /// </summary>
    public void AddFirst(T item) => Head = Link(item, Tail);

    public void AddAfter(Node node, T item)
    {
        Check(node);
        Link(item, node);
    }

    public void AddBefore(Node node, T item)
    {
        Check(node);
        var added = Link(item, node.Previous);
        // In a ring 1, 2 with Head 1, adding 0 before 1 links it after 2. Without moving Head, the
        // list would read 1, 2, 0 instead of 0, 1, 2.
        if (node == Head)
            Head = added;
    }

    public void AddAfter(T existingItem, T newItem) => Link(newItem, Existing(existingItem));

    public void AddBefore(T existingItem, T newItem) => AddBefore(Existing(existingItem), newItem);

    public bool Remove(T item) => Unlink(Find(item));

    public void RemoveAll(T item)
    {
        while (Remove(item))
        {
        }
    }

    /// <summary>Returns false when the list is empty.</summary>
    public bool RemoveHead() => Unlink(Head);

    /// <summary>Returns false when the list is empty.</summary>
    public bool RemoveTail() => Unlink(Tail);

    public void Clear()
    {
        // The old nodes stay linked to each other, but Check no longer finds them from Head and so
        // refuses them.
        Head = null;
        Count = 0;
    }

    public void CopyTo(T[] array, int arrayIndex)
    {
        ArgumentNullException.ThrowIfNull(array);
        if (arrayIndex < 0 || arrayIndex > array.Length)
            throw new ArgumentOutOfRangeException(nameof(arrayIndex));
        foreach (var item in this)
            array[arrayIndex++] = item;
    }

    public IEnumerator<T> GetEnumerator() => Nodes(forward: true).Select(n => n.Value).GetEnumerator();

    public IEnumerator<T> GetReverseEnumerator() => Nodes(forward: false).Select(n => n.Value).GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    private IEnumerable<Node> Nodes(bool forward)
    {
        for (var node = forward ? Head : Tail; node != null;)
        {
            yield return node;
            node = forward ? node.Next : node.Previous;
            // The end is tested after the step, since the walk starts at the very node where it
            // ends; a test before the first yield would return nothing.
            if (node == (forward ? Head : Tail))
                yield break;
        }
    }

    private Node Existing(T item) =>
        Find(item) ?? throw new ArgumentException("existingItem doesn't exist in the list");

    /// <summary>
    /// Walks the list to find the node itself, not an equal value. This keeps Link from inserting
    /// into another list's ring while raising this list's Count.
    /// </summary>
    private void Check(Node node)
    {
        ArgumentNullException.ThrowIfNull(node);
        if (!Nodes(forward: true).Contains(node))
            throw new InvalidOperationException("Node doesn't belongs to this list");
    }

    /// <summary>
    /// A null previous means that the list is empty: the new node, which already links to itself,
    /// becomes Head. Otherwise Head stays, and callers that add at the front move it.
    /// </summary>
    private Node Link(T item, Node? previous)
    {
        var node = new Node(item);
        if (previous == null)
            Head = node;
        else
            node.InsertAfter(previous);
        Count++;
        return node;
    }

    private bool Unlink(Node? node)
    {
        if (node == null)
            return false;
        // Head must move on while node still has its neighbours. The only node's Next is itself,
        // so the count decides when Head becomes null.
        if (node == Head)
            Head = Count > 1 ? node.Next : null;
        node.Remove();
        Count--;
        return true;
    }

    public sealed class Node
    {
        internal Node(T value)
        {
            Value = value;
            Next = Previous = this;
        }

        public T Value { get; }

        public Node Next { get; private set; }

        public Node Previous { get; private set; }

        internal void InsertAfter(Node previous)
        {
            (Previous, Next) = (previous, previous.Next);
            // Next already holds the old successor, so previous.Next may be overwritten
            // afterwards. In a ring of one, previous is also the successor and gets both links.
            Next.Previous = this;
            previous.Next = this;
        }

        internal void Remove()
        {
            Previous.Next = Next;
            Next.Previous = Previous;
        }
    }
}
