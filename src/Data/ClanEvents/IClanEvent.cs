namespace Quenvar.Lirra.Data;

/// <summary>What tournaments and boss fights have in common.</summary>
public interface IClanEvent
{
    /// <summary>Each repetition of an event has an id of its own.</summary>
    string ID { get; }
    string LocalizationName { get; }
    string BannerURL { get; }
    string BannerBlackURL { get; }
    DateTime StartDate { get; }
    DateTime EndDate { get; }
    DateTime GetRewardingEndDate();
}

public static class ClanEventCalendar
{
    extension<TEvent>(IEnumerable<TEvent> events) where TEvent : class, IClanEvent
    {
        /// <summary>An event is current from its start until the next one starts.</summary>
        public TEvent? GetCurrent(DateTime now) => events.OrderBy(one => one.StartDate).LastOrDefault(one => one.StartDate <= now);

        public TEvent? GetNext(DateTime now) => events.Where(one => one.StartDate > now).MinBy(one => one.StartDate);
    }
}
