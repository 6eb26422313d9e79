namespace Fernhallow;

/// <summary>What a button calls that leads to a web page.</summary>
public sealed class GoToWebsite : Component
{
    public void Go_to_website(string url) => ExternalLinks.Open(url, url);
}
