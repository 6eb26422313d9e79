namespace Fernhallow;

/// <summary>One way in which a speaker can look; the name ends with the mood: "Scout_Sad".</summary>
public sealed record Portrait(string Name)
{
    public string Mood => Name[(Name.LastIndexOf('_') + 1)..];
}
