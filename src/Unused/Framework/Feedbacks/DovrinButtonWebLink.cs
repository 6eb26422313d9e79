namespace Fernhallow;

/// <summary>Opens an address when its button is bound to it.</summary>
public sealed class DovrinButtonWebLink : Component
{
    public string url { get; set; } = "";

    public void OnButtonClick() => App.OpenAddress(url);
}
