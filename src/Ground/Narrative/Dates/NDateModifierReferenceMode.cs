/*
 * Chooses between Instance and Preset; an unset value is Instance, being zero.
 */
namespace Fernhallow.Narrative;

public enum NDateModifierReferenceMode
{
    Instance,
    Preset,
}
