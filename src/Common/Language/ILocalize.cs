namespace Fernhallow;

/// <summary>Shows a text that follows the language.</summary>
public interface ILocalize
{
    void OnLocalize();
}
