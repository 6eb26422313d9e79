/*
 * Counts from Monday as 1 to Sunday as 7, whereas DayOfWeek has Sunday as 0.
 */
namespace Fernhallow;

public enum WeekDay
{
    Monday = 1,
    Tuesday,
    Wednesday,
    Thursday,
    Friday,
    Saturday,
    Sunday,
}
