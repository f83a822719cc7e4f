/*
 * Checks a list that finds its items by id as well as by place. The message for a refused
 * duplicate differs below ten items and from ten on, so changes and duplicates are tried with
 * sizes on both sides of that border. `Items` numbers its records from zero and `Id` makes an id
 * from a number, so at first an item's number is also its place. The last test asks for absent and
 * ambiguous ids, on the list and on a plain array.
 */
namespace Duskroll.Tests.Core;

public class UniquelyIdentifiedListTests
{
    private sealed record Item(int Number, string Name = "") : IUniquelyIdentified
    {
        public UniqueId UniqueId => Id(Number);
    }

    public static readonly TheoryData<int> ShortAndLong = [3, 9, 10, 30];

    [Theory]
    [MemberData(nameof(ShortAndLong))]
    public void ItemsKeepTheirPlacesThroughEveryChange(int count)
    {
        var list = Items(count).Where(_ => true).ToUniquelyIdentifiedList();
        // With 10 items the count goes to 9 here, then to 10, 11 and back to 10, so places and ids
        // must stay in step across the border in both directions.
        list.RemoveAt(0);
        list.Insert(1, new Item(100));
        list[0] = new Item(1, "changed");
        list.Add(new Item(101));
        Assert.True(list.Remove(Id(2)));
        Assert.False(list.Remove(Id(2)));

        Assert.Equal("changed", list[Id(1)].Name);
        Assert.Equal(Enumerable.Range(0, list.Count), list.Select(list.IndexOf));
        Assert.Equal(-1, list.IndexOf(Id(0)));
        list.Clear();
        list.Add(new Item(1));
        Assert.Equal(0, list.IndexOf(Id(1)));
    }

    [Theory]
    [MemberData(nameof(ShortAndLong))]
    public void ASecondItemWithTheSameIdIsRefused(int count)
    {
        var list = new UniquelyIdentifiedList<Item>(Items(count).ToList());
        var start = count < 10 ? "Duplicated key: " : "An item with the same key has already been added. Key: ";
        // Item 1 already stands at place 1, so writing its id to place 0 would make a duplicate.
        // Replacing an item by one with its own id is allowed, as the test above does.
        Action[] changes = [() => list.Add(new Item(1)), () => list.Insert(0, new Item(1)), () => list[0] = new Item(1)];
        foreach (var change in changes)
            Assert.StartsWith(start + Id(1), Assert.Throws<ArgumentException>(change).Message);
        // A refused change must leave no trace. Records compare by value, so freshly made items
        // serve as the expected ones.
        Assert.Equal(Items(count), list);
        Assert.Equal(0, list.IndexOf(Id(0)));
        Assert.Throws<ArgumentException>(() => new UniquelyIdentifiedList<Item>([.. Items(count), new Item(2)]));
    }

    [Fact]
    public void AMissingIdGivesNothingTheDefaultOrAnError()
    {
        var records = Items(3).ToArray();
        var list = new UniquelyIdentifiedList<Item>(records);
        Assert.Null(list.Get(Id(7)));
        Assert.Null(list.Get((UniqueId?)null));
        Assert.Same(records[0], list.Get(Id(7), records[0]));
        Assert.Equal(Id(7).ToString(), Assert.Throws<KeyNotFoundException>(() => list[Id(7)]).Message);

        // The list reads the array that it was given, so an element replaced behind its back is
        // found under its new id.
        records[1] = new Item(8);
        Assert.Same(records[1], list[Id(8)]);
        Item[] twice = [records[0], records[0]];
        // An id that occurs twice yields the fallback here, whereas LINQ's own `SingleOrDefault`
        // throws in that case.
        Assert.Same(records[2], twice.SingleOrDefault(Id(0), records[2]));
        Assert.Same(records[0], twice.FirstOrDefault(Id(0)));
        Assert.Throws<InvalidOperationException>(() => twice.Single(Id(0)));
    }

    private static IEnumerable<Item> Items(int count) => Enumerable.Range(0, count).Select(n => new Item(n));

    private static UniqueId Id(int number) => new(number, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0);
}
