using Duskroll.Core;
using Duskroll.LocalServer.Content;
using Duskroll.Players.Records;

namespace Duskroll.LocalServer.Accounts;

/// <summary>Schedule of the discounts that each player gets for himself now and then. Edited by designers.</summary>
public sealed class PersonalOffers
{
    private static readonly Lazy<PersonalOffers> _content =
        new(
            static () =>
                Json.Read<PersonalOffers>(ServerTexts.Read(Path.Combine(ContentFolder.Find("server") ?? "", "personal-offers.json")))!);

    public int fromBattles, everyDays;
    public List<Offer> offers = [];

    public static PersonalOffers Content => _content.Value;

    public sealed class Offer
    {
        public int days;
        public List<Discount> discounts = [];
        public List<DiscountOffer.Alert> alerts = [];
    }
}
