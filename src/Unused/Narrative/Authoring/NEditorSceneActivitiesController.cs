namespace Fernhallow;

/// <summary>Holds the activities of a scene while it is authored.</summary>
public sealed class NEditorSceneActivitiesController : NSceneRootObject;
