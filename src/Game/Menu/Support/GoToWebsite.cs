namespace Fernhallow;

/// <summary>Opens a web page when a button calls it.</summary>
public sealed class GoToWebsite : Component
{
    public void Go_to_website(string url) => ExternalLinks.Open(url, url);
}
