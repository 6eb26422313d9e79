namespace Fernhallow;

/// <summary>List of buttons of which one is selected.</summary>
/// <param name="pressed">Called when a button is pressed, even if it is already selected.</param>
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

    /// <summary>Takes a button from a pool and adds it to the list.</summary>
    internal TButton Take(string pool, SceneObject container)
    {
        var button = PooledButtons.Take<TButton>(pool, container);
        Add(button);
        return button;
    }

    /// <summary>Returns all buttons to their pool.</summary>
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

    /// <summary>Selects the first button that fulfils the condition. If there is none, no button is selected.</summary>
    internal void Mark(Predicate<TButton> fits) => Mark(_buttons.Find(fits));

    internal void Mark(TButton? button)
    {
        Chosen?.EnableOutline(false);
        Chosen = button;
        Chosen?.EnableOutline(true);
    }

    /// <summary>Selects the pressed button.</summary>
    /// <returns>False if the button was already selected.</returns>
    internal bool Choose(TButton button)
    {
        if (button == Chosen) return false;
        Mark(button);
        return true;
    }
}
