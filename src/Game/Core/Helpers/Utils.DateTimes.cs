namespace Duskroll.Core.Helpers;

public static partial class Utils
{
    /// <summary>Serializable form of a date.</summary>
    [Unused]
    public sealed class DateTimeWrapper
    {
        private int _year = 1;
        private int _month = 1;
        private int _day = 1;
        private int _hour;
        private int _minute;
        private int _second;
        private int _millisecond;

        public DateTime ToDateTime() => new(_year, _month, _day, _hour, _minute, _second, _millisecond);

        public static implicit operator DateTime(DateTimeWrapper date) => date.ToDateTime();

        public static implicit operator DateTimeWrapper(DateTime date) => new()
        {
            _year = date.Year,
            _month = date.Month,
            _day = date.Day,
            _hour = date.Hour,
            _minute = date.Minute,
            _second = date.Second,
            _millisecond = date.Millisecond,
        };
    }

    /// <summary>The period of a limited-time offer. Without two valid dates the offer is unlimited. Dates without a time zone are
    /// UTC.</summary>
    public struct LimitedTimeOffer(string? startDate, string? endDate)
    {
        private string? _startDate = startDate;
        private string? _endDate = endDate;

        public string? StartDateStr
        {
            readonly get => _startDate;
            set => _startDate = value;
        }

        public string? EndDateStr
        {
            readonly get => _endDate;
            set => _endDate = value;
        }

        public readonly DateTime? StartDate => ServerDate.Parse(_startDate);

        public readonly DateTime? EndDate => ServerDate.Parse(_endDate);

        public readonly bool IsLimitedTimeOffer => StartDate != null && EndDate != null;

        /// <summary>Time until the end, by the server's clock.</summary>
        public readonly TimeSpan RemainingTime => IsLimitedTimeOffer ? EndDate!.Value - App.ServerTime : TimeSpan.Zero;

        /// <summary>True when the offer is available now, by the device's clock.</summary>
        public readonly bool IsValid
        {
            get
            {
                var now = Host.Current.Clock.UtcNow;
                return !IsLimitedTimeOffer || (StartDate < now && now < EndDate);
            }
        }
    }
}
