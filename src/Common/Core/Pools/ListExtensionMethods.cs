/*
 * Shuffles a list in place, from the end towards the front.
 */
namespace Fernhallow;

public static class ListExtensionMethods
{
    public static void Shuffle<T>(this IList<T> list) => list.Shuffle(0);

    /// <summary>Shuffles the list, except for the first <paramref name="keep"/> items.</summary>
    public static void Shuffle<T>(this IList<T> list, int keep)
    {
        for (var n = list.Count; n > keep + 1;)
        {
            // Dice.Int gets the old n; Swap then uses the lowered n, the last unsettled index.
            var k = Dice.Int(keep, n--);
            list.Swap(k, n);
        }
    }

    public static void Swap<T>(this IList<T> list, int itemA, int itemB) => (list[itemA], list[itemB]) = (list[itemB], list[itemA]);
}
