/*
 * Finds dates in an account that a clock correction forgets. By reflection, Fill builds an account
 * in which each date it reaches equals _date, MoveDays and MoveWaits shift that account, and
 * DatesOf lists the dates with dotted paths. A date that still equals _date must have a path that
 * begins with an entry of one of the two lists, or the test fails and names it. Fill and DatesOf
 * both go through MembersOf, so they see the same members.
 */
using System.Collections;
using System.Reflection;
using System.Runtime.CompilerServices;
using Duskroll.LocalServer.Accounts;

namespace Duskroll.Tests.Accounts;

/// <summary>Each date in an account is corrected when the server's clock turns out to have been wrong, or is listed here as one that needs
/// no correction.</summary>
public sealed class AccountDatesTests
{
    private static readonly DateTime _date = new(2026, 2, 4, 18, 0, 0, DateTimeKind.Utc);

    /// <summary>Dates that <see cref="Duskroll.LocalServer.Accounts.Parts.ClockJumps"/> corrects by rules of their own.</summary>
    private static readonly string[] _paidOrWeekly =
    [
        ".LastSeen", ".User.vipEndingDate", ".User.freeEnergyEndingDate", ".User.decals", ".User.patterns", ".User.inventoryItems",
        ".User.nextLeagueReset", ".User.luckDrawStates.resetTime",
    ];

    /// <summary>Dates that are only shown, or that at worst let something end later than it should.</summary>
    private static readonly string[] _harmless =
    [
        ".Battles", ".Letters", ".Reports", ".Feats", ".LastPay", ".Promises", ".CardShop", ".BattlePack", ".PiggyBank", ".FormerMissions",
        ".Points.Missions.paidAt", ".Missions.paidAt", ".User.playModes", ".User.clans", ".User.clanWar", ".User.clanWarDate",
        ".User.vipInitialDate", ".User.lastPayTime", ".User.lastBattleRewardedDate", ".User.ordersRemoteOffers",
        ".User.bannedFromChatUntil",
        ".User.pendingOrders.claimedAt", ".User.discountOffers.startDate", ".User.cameBack",
    ];

    [Fact]
    public void EachDateOfAnAccountMovesOrNeedNot()
    {
        // Members of type ClockJump stay unset, because that type counts as already being filled.
        var account = (Account)Fill(typeof(Account), [typeof(Account.ClockJump)]);
        var move = new DateMove(_date.AddSeconds(-1), TimeSpan.FromDays(1));
        account.MoveDays(move);
        account.MoveWaits(move);
        var dates = DatesOf(account, "").ToList();
        // A date moved by both methods would land two days later and fail here.
        Assert.All(dates, static date => Assert.InRange(date.Date, _date, _date.AddDays(1)));
        // Entries match as prefixes: ".User.decals" also covers the dates inside each decal.
        var forgotten = dates.Where(static date => date.Date == _date && !_paidOrWeekly.Concat(_harmless).Any(date.Path.StartsWith));
        Assert.Equal("", string.Join(", ", forgotten.Select(static date => date.Path)));
    }

    /// <summary>An instance with one element in each collection and the same value in all dates.</summary>
    private static object Fill(Type type, Type[] above)
    {
        // Nullable dates are filled too; left null, they would drop out of DatesOf unnoticed.
        type = Nullable.GetUnderlyingType(type) ?? type;
        if (type == typeof(DateTime) || type == typeof(string))
            return type == typeof(string) ? "" : _date;
        if (type.IsGenericType && typeof(IEnumerable).IsAssignableFrom(type))
        {
            var (some, kinds) = (Activator.CreateInstance(type)!, type.GetGenericArguments());
            // The type arguments double as Add's parameters: one for a list, key and value for a
            // dictionary.
            type.GetMethod("Add", kinds)!.Invoke(some, [.. kinds.Select(kind => Fill(kind, above))]);
            return some;
        }
        var thing = RuntimeHelpers.GetUninitializedObject(type);
        // Skipping types that are being filled further up ends the recursion where an object
        // refers back to its owner's type.
        foreach (var member in MembersOf(type).Where(member => !above.Contains(member.Type)))
            member.Set(thing, Fill(member.Type, [.. above, type]));
        return thing;
    }

    /// <summary>
    /// Elements add nothing to the path, so a collection's elements share one path, and dictionary
    /// keys are not searched. Strings come first because they are enumerable too.
    /// </summary>
    private static IEnumerable<(string Path, DateTime Date)> DatesOf(object? thing, string path) => thing switch
    {
        null or string => [],
        DateTime date => [(path, date)],
        IDictionary entries => entries.Values.Cast<object?>().SelectMany(entry => DatesOf(entry, path)),
        IEnumerable entries => entries.Cast<object?>().SelectMany(entry => DatesOf(entry, path)),
        _ => MembersOf(thing.GetType()).SelectMany(member => DatesOf(member.Get(thing), $"{path}.{member.Name}")),
    };

    /// <summary>
    /// Enums, UniqueId and types from outside the game have no members here, which ends the walk;
    /// numbers thus keep their zero.
    /// </summary>
    private static IEnumerable<(string Name, Type Type, Func<object, object?> Get, Action<object, object?> Set)> MembersOf(Type type) =>
        type.Namespace?.StartsWith("Duskroll", StringComparison.Ordinal) != true || type.IsEnum || type == typeof(UniqueId) ? [] :
        [
            .. type.GetFields(BindingFlags.Instance | BindingFlags.Public)
                .Select(static field => (
                    field.Name, field.FieldType, (Func<object, object?>)field.GetValue, (Action<object, object?>)field.SetValue)),
            .. type.GetProperties().Where(static property => property.CanWrite)
                .Select(static property => (
                    property.Name, property.PropertyType, (Func<object, object?>)property.GetValue,
                    (Action<object, object?>)property.SetValue)),
        ];
}
