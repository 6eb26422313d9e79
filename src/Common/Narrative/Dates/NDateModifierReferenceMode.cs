/*
 * Instance has the value 0, so a field that is never set means Instance.
 */
namespace Fernhallow;

public enum NDateModifierReferenceMode
{
    Instance,
    Preset,
}
