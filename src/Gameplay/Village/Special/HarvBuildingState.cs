/*
 * States of a producing building, by which views choose their drawings.
 */
namespace Fernhallow;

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
