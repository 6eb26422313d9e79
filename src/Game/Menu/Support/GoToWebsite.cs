namespace Fernhallow;

/// <summary>Opens web pages for the buttons of a window.</summary>
public sealed class GoToWebsite : Component
{
    public void Go_to_website(string url) => ExternalLinks.Open(url, url);
}
