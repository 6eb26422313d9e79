/*
 * Stages of a construction, from none to claimed; None is the default.
 */
namespace Fernhallow.Village;

public enum ConstructionBuildingState
{
    None,
    Building,
    ReadyToClaim,
    Claimed,
}
