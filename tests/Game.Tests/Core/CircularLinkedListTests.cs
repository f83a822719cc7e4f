/*
 * Puts CircularLinkedList through adding, removing, searching and refused calls. After the changes
 * Expect compares the items, count, ends and links of the ring in both directions.
 */
using Duskroll.Core.Unused;

namespace Duskroll.Tests.Core;

public class CircularLinkedListTests
{
    [Fact]
    public void TheRingStaysClosedThroughEveryChange()
    {
        var ring = new CircularLinkedList<string>();
        Expect(ring);
        // Each call returns false on an empty ring, so || goes on and all three are run.
        Assert.False(ring.RemoveHead() || ring.RemoveTail() || ring.Remove("a"));
        ring.AddFirst("b");
        Expect(ring, "b");
        ring.AddFirst("a");
        ring.AddLast("d");
        ring.AddAfter("b", "c");
        // Adding behind the tail or before the head must move that end: "e" becomes the new tail
        // and "0" the new head.
        ring.AddAfter(ring.Tail!, "e");
        ring.AddBefore(ring.Head!, "0");
        ring.AddBefore("e", "x");
        Expect(ring, "0", "a", "b", "c", "d", "x", "e");
        ring.RemoveHead();
        ring.RemoveTail();
        ring.Remove("c");
        Expect(ring, "a", "b", "d", "x");
        // Loops over a copy, because the ring changes with each removal.
        foreach (var left in ring.ToArray())
            ring.RemoveAll(left);
        Expect(ring);
        ring.Add("y");
        Expect(ring, "y");
    }

    [Fact]
    public void OfEqualItemsTheFirstIsMeant()
    {
        var ring = new CircularLinkedList<string>(["a", "b", "A"], StringComparer.OrdinalIgnoreCase);
        // Case is ignored, so "A" finds the "a" at the head. Removing "A" therefore takes that one
        // and leaves the "A" at the end.
        Assert.Same(ring.Head, ring.Find("A"));
        ring.Remove("A");
        Expect(ring, "b", "A");
        ring.RemoveAll("a");
        Expect(ring, "b");
    }

    [Fact]
    public void WhatDoesNotBelongIsRefused()
    {
        var ring = new CircularLinkedList<int>([1, 2]);
        var other = new CircularLinkedList<int>([1]);
        // Both rings hold a 1, but a node is judged by the ring it belongs to and not by its
        // value.
        Assert.Throws<InvalidOperationException>(() => ring.AddAfter(other.Head!, 5));
        Assert.Throws<ArgumentNullException>("node", () => ring.AddBefore(null!, 5));
        Assert.Throws<ArgumentException>(() => ring.AddBefore(7, 5));
        Assert.Throws<ArgumentOutOfRangeException>("index", () => ring[2]);
        Assert.Throws<ArgumentOutOfRangeException>("arrayIndex", () => ring.CopyTo(new int[2], -1));
        // Two items from index 1 on need three places, and the array has two.
        Assert.Throws<IndexOutOfRangeException>(() => ring.CopyTo(new int[2], 1));
        Assert.Equal(2, ring.Count);
    }

    /// <summary>
    /// Also walks backwards, because a wrong Previous link would not show in the forward order. For
    /// an empty ring both ends must be null.
    /// </summary>
    private static void Expect(CircularLinkedList<string> ring, params string[] items)
    {
        Assert.Equal(items, ring);
        Assert.Equal(items.Length, ring.Count);
        var back = new List<string>();
        using (var reverse = ring.GetReverseEnumerator())
        {
            while (reverse.MoveNext())
                back.Add(reverse.Current);
        }
        Assert.Equal(items.Reverse(), back);
        Assert.Equal((items.FirstOrDefault(), items.LastOrDefault()), (ring.Head?.Value, ring.Tail?.Value));
        // The ring is closed when head and tail point at each other; with a single item, that item
        // is its own neighbour on both sides.
        if (ring.Head is { } head)
            Assert.True(head.Previous == ring.Tail && ring.Tail!.Next == head);
    }
}
