namespace Fernhallow;

/// <summary>Buttons of which one is chosen.</summary>
/// <param name="pressed">Told of each press, also of the chosen one.</param>
internal sealed class ChoiceList<TButton>(Action<TButton> pressed) where TButton : ChoiceButton<TButton>
{
    private readonly List<TButton> _buttons = [];

    internal IReadOnlyList<TButton> Buttons => _buttons;

    internal TButton? Chosen { get; private set; }

    internal void Add(TButton button)
    {
        _buttons.Add(button);
        button.Pressed += pressed;
    }

    /// <summary>One more from a pool.</summary>
    internal TButton Take(string pool, SceneObject container)
    {
        var button = PooledButtons.Take<TButton>(pool, container);
        Add(button);
        return button;
    }

    /// <summary>All back to their pool.</summary>
    internal void Return(string pool)
    {
        foreach (var button in _buttons)
        {
            button.Pressed -= pressed;
            PooledButtons.Return(pool, button);
        }
        _buttons.Clear();
        Chosen = null;
    }

    /// <summary>Moves the outline to the first one that fits, or takes it away.</summary>
    internal void Mark(Predicate<TButton> fits) => Mark(_buttons.Find(fits));

    internal void Mark(TButton? button)
    {
        Chosen?.EnableOutline(false);
        Chosen = button;
        Chosen?.EnableOutline(true);
    }

    /// <summary>Moves the outline to the pressed one.</summary>
    /// <returns>False when it is there already.</returns>
    internal bool Choose(TButton button)
    {
        if (button == Chosen) return false;
        Mark(button);
        return true;
    }
}
