namespace Fernhallow;

/// <summary>Settings with which an authoring tool creates the template of a new activity.</summary>
public sealed class NActivityControllerAssetCreationInfo
{
    /// <summary>Name of the controller's class. Empty for <see cref="NActivityController"/> itself.</summary>
    public string controllerType { get; init; } = "";
    public Template? controllerTemplate { get; init; }

    /// <summary>The controller's class. Null if no controller has this name.</summary>
    public Type? ControllerType => controllerType.Length == 0 ? typeof(NActivityController)
        : NarrativeEngineUtility.FindSubTypesOfIncludingParent(typeof(NActivityController)).Find(t => t.Name == controllerType);
}
