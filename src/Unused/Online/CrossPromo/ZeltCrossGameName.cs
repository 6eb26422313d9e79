/*
 * Writes the name of a game to a label, again whenever the game or the label is replaced.
 */
namespace Fernhallow;

public sealed class ZeltCrossGameName : Component
{
    public Label text
    {
        get => field ??= Require<Label>();
        set
        {
            field = value;
            Refresh();
        }
    } = null!;

    public ZeltGame? game
    {
        get;
        set
        {
            field = value;
            Refresh();
        }
    }

    public void Refresh()
    {
        // Without a game, the old text stays.
        if (game is { } shown) text.Text = shown.name;
    }
}
