namespace Fernhallow;

/// <summary>Object without behaviour of its own that belongs to a story scene, such as a backdrop.</summary>
public sealed class NGenericSceneRootObject : NSceneRootObject;
