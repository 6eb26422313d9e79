/*
 * Stages of a harvest building; none is what an unset field holds.
 */
namespace Fernhallow.Village;

public enum HarvBuildingState
{
    none,
    Tutorial,
    FirstClick,
    Waiting,
    ReadyToClaim,
    Claimed,
    Delay,
}
