namespace Fernhallow;

/// <summary>A picture of a speaker with a certain mood, such as "Scout_Sad".</summary>
public sealed record Portrait(string Name)
{
    public string Mood => Name[(Name.LastIndexOf('_') + 1)..];
}
