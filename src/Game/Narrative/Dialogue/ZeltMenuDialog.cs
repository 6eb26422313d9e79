namespace Fernhallow.Narrative;

/// <summary>The answers that a story offers. While they are shown, the back key waits.</summary>
[Seam("dialogues")]
public sealed class ZeltMenuDialog : Component;
