namespace Fernhallow.Engine;

/// <summary>Its children are alike and take each other's place: a quick second click is meant for whichever comes next.</summary>
public sealed class AlikeRow : Component;
