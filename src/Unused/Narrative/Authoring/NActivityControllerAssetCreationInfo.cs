namespace Fernhallow;

/// <summary>From what the template of a new activity is made.</summary>
public sealed class NActivityControllerAssetCreationInfo
{
    /// <summary>Name of a class; empty for the plain controller.</summary>
    public string controllerType { get; init; } = "";
    public Template? controllerTemplate { get; init; }

    /// <summary>Null for a name that no controller has.</summary>
    public Type? ControllerType => controllerType.Length == 0 ? typeof(NActivityController)
        : NarrativeEngineUtility.FindSubTypesOfIncludingParent(typeof(NActivityController)).Find(t => t.Name == controllerType);
}
