namespace Fernhallow;

/// <summary>Parent of a scene's activities while an author edits the scene.</summary>
public sealed class NEditorSceneActivitiesController : NSceneRootObject;
