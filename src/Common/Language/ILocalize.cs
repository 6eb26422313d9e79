namespace Fernhallow;

/// <summary>A text that is refreshed when the language changes.</summary>
public interface ILocalize
{
    void OnLocalize();
}
