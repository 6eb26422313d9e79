namespace Fernhallow.Core;

/// <summary>Where the project can be reached. An empty address takes away what would lead there.</summary>
public static class ProjectAddresses
{
    /// <summary>Web page on which players rate the game.</summary>
    public static string StorePage { get; } = "";

    public static string SupportMail { get; } = "";

    /// <summary>For players below the age limit, and all who don't want to be known.</summary>
    public static string MinorsSupportMail { get; } = "";
}
