namespace Fernhallow;

/// <summary>A stage, a backdrop: no behaviour of its own.</summary>
public sealed class NGenericSceneRootObject : NSceneRootObject;
