namespace Fernhallow;

/// <summary>Opens a web address when a button calls it.</summary>
public sealed class DovrinButtonWebLink : Component
{
    public string url { get; set; } = "";

    public void OnButtonClick() => App.OpenAddress(url);
}
