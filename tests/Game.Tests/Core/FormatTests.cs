/*
 * Pins down the exact text and values that the helpers in Utils and the JSON, colour and signature
 * conversions produce. Most cases are tables at the edges where a unit, a rounding or a form
 * changes. The constructor switches the culture to en-US, because separators and decimal points
 * depend on it, and Dispose puts the former one back before the base class cleans up.
 */
using System.Globalization;
using System.Security.Cryptography;
using System.Text;
using Duskroll.Data;
using Duskroll.Data.Modifiers;
using Duskroll.Garage;

namespace Duskroll.Tests.Core;

public sealed class FormatTests : RunTest
{
    /// <summary>
    /// Taken when the field is initialized, before the constructor's body replaces the culture.
    /// </summary>
    private readonly CultureInfo _culture = CultureInfo.CurrentCulture;

    public FormatTests() => CultureInfo.CurrentCulture = CultureInfo.GetCultureInfo("en-US");

    public override void Dispose()
    {
        CultureInfo.CurrentCulture = _culture;
        base.Dispose();
    }

    /// <summary>
    /// The texts stand in the order of the array below. A part that is zero is left out but its
    /// separating space may remain, as in "1m ", while the last but one form fills it up, as in
    /// "01m 00s". 59.5 seconds count as 60. The shorter forms stop at the unit after the largest,
    /// so 12 days and 10 minutes lose the minutes.
    /// </summary>
    [Theory]
    [InlineData("0:0:0", "0s", "0s", "0m", "00s", "00s", "0s")]
    [InlineData("0:0:59.5", "1m ", "1m ", "1m", "01m ", "01m 00s", "1m")]
    [InlineData("0:1:30", "1m 30s", "1m 30s", "1m", "01m 30s", "01m 30s", "1m")]
    [InlineData("1:0:0", "1h ", "1h ", "1h ", "01h ", "01h 00m", "1h")]
    [InlineData("1.2:0:5", "1d 2h 5s", "1d 2h", "1d 2h", "01d 02h", "01d 02h", "1d")]
    [InlineData("12.0:10:0", "12d 10m ", "12d ", "12d ", "12d ", "12d 00h", "12d")]
    public void ADurationIsShownAsTheNextWholeSecondUp(string duration, params string[] texts)
    {
        var time = TimeSpan.Parse(duration, CultureInfo.InvariantCulture);
        string[] shown =
        [
            Utils.FormatTimeSpan(time), Utils.FormatTimeSpanShorter(time), Utils.FormatTimeSpanMinutes(time),
            Utils.FormatTimeSpanShorterFixedSize(time), Utils.FormatTimeSpanShorterTimeLeft(time),
            Utils.FormatTimeSpanShortestTimeLeft(time),
        ];
        Assert.Equal(texts, shown);
    }

    /// <summary>
    /// Minutes appear from 60 seconds on, and fractions are dropped: 75.5 is one minute and 15
    /// seconds.
    /// </summary>
    [Theory]
    [InlineData(30, "30")]
    [InlineData(75.5f, "1:15")]
    [InlineData(600, "10:00")]
    public void ATimerReadsLikeAClock(float seconds, string text) => Assert.Equal(text, Utils.ConvertToTimer(seconds));

    [Fact]
    public void AnOfferIsLimitedByTwoReadableDates()
    {
        var now = Host.Clock.UtcNow;
        Assert.Equal(new DateTime(2026, 1, 1, 12, 0, 0), now);
        // The end carries an offset of one hour, so 14:00 there is 13:00 UTC, one hour after now.
        // The start is one second past.
        var offer = new Utils.LimitedTimeOffer("2026-01-01 11:59:59", "2026-01-01T14:00:00+01:00");
        Assert.Equal((true, TimeSpan.FromHours(1)), (offer.IsValid, offer.RemainingTime));
        // Validity and remaining time follow the strings as they are now, so the same offer can be
        // changed step by step. An end that is no date leaves no time remaining.
        offer.StartDateStr = "1/1/2026 12:00";
        Assert.False(offer.IsValid);
        offer.EndDateStr = "soon";
        Assert.Equal((true, TimeSpan.Zero), (offer.IsValid, offer.RemainingTime));
        // A negative span of more than a day must survive the way through the wrapper and back.
        Assert.Equal(TimeSpan.FromHours(-49.5), (TimeSpan)(Utils.TimeSpanWrapper)TimeSpan.FromHours(-49.5));
        Assert.Equal(now, ((Utils.DateTimeWrapper)now).ToDateTime());
    }

    /// <summary>
    /// The factor is the share to be paid. As a float, 0.7 is slightly less and 0.3 slightly more
    /// than written, so cutting off or rounding up the raw product could give 699 or 301. 49.5
    /// becomes 50.
    /// </summary>
    [Theory]
    [InlineData(1000, 0.3f, 300)]
    [InlineData(1000, 0.7f, 700)]
    [InlineData(99, 0.5f, 50)]
    [InlineData(100, 1f, 100)]
    public void ADiscountIsCountedInDecimals(int price, float factor, int expected) =>
        Assert.Equal(expected, Utils.CalcDiscountPrice(price, factor));

    /// <summary>
    /// The total alone chooses the unit for both numbers, and MB and GB begin at half a unit:
    /// 524,288 is 0.50 MB, while one byte less is still 512.0 KB. A negative amount gives an empty
    /// text.
    /// </summary>
    [Theory]
    [InlineData(0, 511, "0 / 511 B")]
    [InlineData(1024, 524_287, "1.00 / 512.0 KB")]
    [InlineData(262_144, 524_288, "0.25 / 0.50 MB")]
    [InlineData(0, 536_870_911, "0.00 / 512.00 MB")]
    [InlineData(0, 536_870_912, "0.00 / 0.50 GB")]
    [InlineData(-1, 10, "")]
    public void ADownloadIsShownInTheUnitOfItsTotal(long downloaded, long total, string text) =>
        Assert.Equal(text, Utils.FormatBytes(downloaded, total));

    /// <summary>
    /// The rest below a thousand is cut off, not rounded: 1,234,567 would otherwise end in 1,235K.
    /// </summary>
    [Theory]
    [InlineData(999, "999")]
    [InlineData(1000, "1K")]
    [InlineData(1_234_567, "1,234K")]
    public void LargeNumbersAreShownInThousands(int value, string text) => Assert.Equal(text, Utils.FormValueToThousandString(value));

    [Fact]
    public void ACustomisationIsNamedAfterTheFirstThingItChanges()
    {
        // The energy is set first here, yet the attack is named, so the order of the initializer
        // does not decide. A factor of 0.95 is shown as its distance from one, 5%, without a sign.
        var change = TankData.AttributesChange.One with
        {
            TotalEnergy = ScaleBias.Scaled(1.2f),
            BaseDamage = ScaleBias.Scaled(0.95f),
        };
        var pattern = new TankPatternData { AttributesChange = change };
        Assert.Equal("attack\u00A05%", Utils.CustomsEffectText(pattern, upperCase: false));
        Assert.Equal(UIAttrType.Attack, Utils.CustomsEffectType(pattern));
        Assert.Equal("", Utils.CustomsEffectText(new TankPatternData(), upperCase: true));
    }

    [Fact]
    public void DigestsAndSignaturesAreTheStandardOnes()
    {
        // These are well-known test values, so they catch a change of encoding or of the
        // lower-case hexadecimal form as well as of the algorithm.
        Assert.Equal("900150983cd24fb0d6963f7d28e17f72", Utils.CalculateMD5Hash("abc"));
        Assert.Equal("a9993e364706816aba3e25717850c26c9cd0d89d", Utils.SHA1Hash("abc"));
        Assert.Equal("de7c9b85b8b78aa6bc8a7a36f70a90701c9db4d9",
            Utils.CalculateHMACSHA1Hash("The quick brown fox jumps over the lazy dog", "key"));
        // Applying the method twice with the same key gives the text back, except that a letter
        // beyond ASCII is lost and returns as a question mark.
        Assert.Equal("armour?", Utils.EncryptDecrypt(Utils.EncryptDecrypt("armourü", 0x21), 0x21));

        using var rsa = RSA.Create(2048);
        // The verifier takes the public key as base64 of its SubjectPublicKeyInfo, and a SHA-1
        // signature with PKCS#1 padding over the text's UTF-8 bytes.
        var key = Convert.ToBase64String(rsa.ExportSubjectPublicKeyInfo());
        var signature = Convert.ToBase64String(rsa.SignData("order"u8.ToArray(), HashAlgorithmName.SHA1, RSASignaturePadding.Pkcs1));
        Assert.True(Utils.VerifyPKCSSignature("order", signature, key));
        Assert.False(Utils.VerifyPKCSSignature("another order", signature, key));
    }

    [Fact]
    public void ValuesChangeTheirForm()
    {
        var id = UniqueId.Generate();
        // An identifier used as a dictionary key becomes a property name through its text.
        Assert.Equal($$"""{"{{id}}":[1,2]}""", new Dictionary<UniqueId, int[]> { [id] = [1, 2] }.ToJson().ToJsonString());
        Assert.Equal("""["a!","b!"]""", new[] { "a", "b" }.ToJson(x => x + "!").ToJsonString());
        Assert.Equal(7, Json.Parse("7").DeserializeObject<int>());
        // A JSON null is a valid value for a reference type, but an int has no way to hold it, so
        // that conversion must throw.
        Assert.Null(Json.Parse("null").DeserializeObject<StringBuilder>());
        Assert.ThrowsAny<Exception>(() => Json.Parse("null").DeserializeObject<int>());
        // Items of the second list are compared with the first list only: "b" is left out, but "c"
        // stays twice.
        Assert.Equal(["a", "b", "c", "c"], Utils.Union(["a", "b"], new[] { "b", "c", "c" }));
        Assert.Null(Utils.ConcatLists<int>());
        // Half of 255 is 127.5 and is cut to 127, which is 7F. The opacity comes last and is full
        // by default.
        Assert.Equal("FF007FFF", new Color(1, 0, 0.5f).ToHex());
    }
}
