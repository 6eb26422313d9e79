/*
 * Reads saved dates; unreadable text becomes a date long past, ending timers.
 */
namespace Fernhallow;

internal static class OfferDates
{
    internal static DateTime Read(string text) => NumberText.TryReadDate(text, out var date) ? date : DateTime.MinValue;
}
