/*
 * States of a construction site, from its placement to the claim.
 */
namespace Fernhallow;

public enum ConstructionBuildingState
{
    None,
    Building,
    ReadyToClaim,
    Claimed,
}
