/*
 * Names the four elements, with None standing for no element.
 */
namespace Fernhallow;

public enum ConstellationElementTypes
{
    None = 0,
    Air = 1,
    Water = 2,
    Earth = 3,
    Fire = 4,
}
