namespace Fernhallow.Engine;

/// <summary>What lies below it means the same, and takes each other's place: a quick second click is for whichever comes next.</summary>
public sealed class Alike : Component;
