namespace Fernhallow;

/// <summary>One expression of a speaker. The name ends with the mood, as in "Scout_Sad".</summary>
public sealed record Portrait(string Name)
{
    public string Mood => Name[(Name.LastIndexOf('_') + 1)..];
}
