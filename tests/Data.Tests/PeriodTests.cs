using Quenvar.Lirra.Data;

namespace Quenvar.Tests;

public sealed class PeriodTests
{
    const Period.WeekDay Weekend = Period.WeekDay.Saturday | Period.WeekDay.Sunday;

    /// <summary>The first of March 2027 is a Monday.</summary>
    static DateTime March(int day, double hour) => new DateTime(2027, 3, day).AddHours(hour);

    public static TheoryData<Period[], DateTime, bool, DateTime?> Cases => new()
    {
        { [new() { WeekDays = Weekend }], March(5, 23), false, March(8, 0) },
        { [new() { WeekDays = Weekend }], March(6, 1), true, March(8, 0) },
        { [new() { StartDate = "2027-03-01", EndDate = "2027-03-03" }], March(3, 23), true, March(4, 0) },
        { [new() { EndDate = "2027-03-03" }], March(4, 1), false, null },
        { [new() { StartTime = "18:00", EndTime = "20:00" }], March(2, 21), false, March(3, 20) },
        { [new() { StartTime = "22:00", EndTime = "2:00" }], March(2, 23), false, null },
        { [new() { StartTime = "9:00", EndTime = "12:00" }, new() { StartTime = "12:00", EndTime = "15:00" }], March(2, 10), true,
            March(2, 15) },
    };

    [Theory, MemberData(nameof(Cases))]
    public void Periods_say_whether_a_product_is_on_sale_and_when_its_sale_ends(Period[] periods, DateTime now, bool isOnSale,
        DateTime? end) =>
        Assert.Equal((isOnSale, end),
            (PeriodValidator.IsPeriodsValid(periods, now), PeriodValidator.GetCombinedNearestDateTimeRange(periods, now)?.EndDateTime));
}
