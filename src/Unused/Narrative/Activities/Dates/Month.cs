/*
 * Numbers the months from 1, so that values match DateTime.Month.
 */
namespace Fernhallow;

public enum Month
{
    January = 1,
    February,
    March,
    April,
    May,
    June,
    July,
    August,
    September,
    October,
    November,
    December,
}
