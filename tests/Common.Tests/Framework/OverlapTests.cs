/*
 * Checks that features which compete for the player's attention don't interrupt each other. The
 * scenarios come from AttentionSources, and OverlapTest plays them and returns null on success or
 * a text that describes the problem. A further test keeps that list complete: it reads the IL of
 * the game's own methods, looks for those that ask GameStates whether they may interrupt, and
 * compares their outermost types with the types in the list.
 */
using System.Reflection;
using System.Reflection.Emit;

namespace Fernhallow.Tests;

public sealed class OverlapTests
{
    private const BindingFlags Own =
        BindingFlags.DeclaredOnly | BindingFlags.Instance | BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic;

    private const int PairsOfEachSource = 2;

    /// <summary>
    /// Tests some pairs of <see cref="AttentionSources"/>, and always the same ones. The benchmark of overlaps tests all pairs.
    /// </summary>
    [Fact]
    public void Two_features_that_need_the_players_attention_run_one_after_the_other()
    {
        // The fixed seed makes each run choose the same pairs, so a failure can be repeated.
        var random = new Random(1);
        // Grouping by the first source gives each one the same share of the test, however many
        // pairs it has. GetItems draws with replacement, so the two pairs of a source can be
        // identical.
        var pairs = AttentionSources.Pairs.Where(static p => p.First.StartedBy != null).GroupBy(static p => p.First)
            .SelectMany(g => random.GetItems(g.ToArray(), PairsOfEachSource));
        foreach (var (first, second, pause) in pairs)
        {
            var error = OverlapTest.RunBoth(first, second, pause);
            Assert.True(error == null, $"{first}, after {pause} s {second}: {error}");
        }
    }

    [Theory]
    [InlineData(typeof(PassingHint))]
    [InlineData(typeof(AvatarManager))]
    public void The_request_for_a_rating_waits_until_a_hint_was_read_or_new_clothes_were_shown(Type first)
    {
        var source = AttentionSources.All.First(c => c.StartedBy == first);
        var question = AttentionSources.All.First(static c => c.StartedBy == typeof(RateMeManager));
        Assert.Null(OverlapTest.RunBoth(source, question, pause: 0));
    }

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    public void Random_taps_do_not_interrupt_the_dialogue_of_the_neighbour_who_arrives_last(int seed)
    {
        // Copies the newcomer's scenario and extends only its save step. The original step runs
        // first, and the other neighbours are added to its result.
        var last = AttentionSources.Newcomer with
        {
            Save = static v =>
            {
                AttentionSources.Newcomer.Save!(v);
                v.AddAllNeighbours();
            },
        };
        var error = OverlapTest.RunWithRandomTaps(last, seed);
        Assert.True(error == null, error);
    }

    /// <summary>If this test fails, add the type to <see cref="AttentionSources"/>.</summary>
    [Fact]
    public void Every_type_that_waits_until_the_player_is_free_is_listed_in_AttentionSources()
    {
        // GetTypes also returns nested types, among them those that the compiler makes for
        // lambdas, iterators and async methods. A question asked inside one of these is therefore
        // found too, and OutermostType assigns it to the class in which it was written.
        var waiting = GameSetup.Layers.SelectMany(static s => s.GetTypes())
            .Where(static t => t.GetMethods(Own).Any(AsksCanInterrupt)).Select(OutermostType).ToHashSet();
        waiting.Remove(typeof(GameStates));
        waiting.Remove(typeof(RedDoor)); // RedDoor starts nothing by itself: it only ignores the last tap of a dialogue
        waiting.Remove(typeof(NewSessionOnReturn)); // NewSessionOnReturn restarts the game, and shows no window
        Assert.Equal([], waiting.Except(AttentionSources.All.Select(static c => c.StartedBy)).Select(static t => t!.Name));
    }

    /// <summary>
    /// Searches the compiled body for a direct call of the getter CanInterrupt or the method
    /// CanInterruptFor. Methods without a body, such as abstract ones, give null and don't match.
    /// The generic arguments are passed along because a token inside generic code can't be resolved
    /// without them.
    /// </summary>
    private static bool AsksCanInterrupt(MethodInfo method) => method.GetMethodBody()?.GetILAsByteArray() is { } body
        && MethodInstructions.Of(body).Any(s => s.Code == OpCodes.Call && s.Token != 0
            && method.Module.ResolveMethod(s.Token, method.DeclaringType!.GetGenericArguments(), method.GetGenericArguments())
                is { Name: "get_" + nameof(GameStates.CanInterrupt) or nameof(GameStates.CanInterruptFor) });

    private static Type OutermostType(Type type)
    {
        while (type.DeclaringType != null) type = type.DeclaringType;
        return type;
    }
}
