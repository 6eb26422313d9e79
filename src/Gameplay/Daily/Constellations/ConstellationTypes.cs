/*
 * Identifies star signs by number; the quiz table refers to them by member name, and None stands
 * for no sign.
 */
namespace Fernhallow;

/// <summary>The twelve star signs.</summary>
public enum ConstellationTypes
{
    None = -1,
    SilkyNose = 0,
    WildRoza = 1,
    RawClaw = 2,
    FluffyPaw = 3,
    OrangeTail = 4,
    FrostyHeart = 5,
    GoldenWingy = 6,
    StarryFang = 7,
    BreezyFeather = 8,
    SilverHornlet = 9,
    IcyBeaky = 10,
    FroggyTail = 11,
}
