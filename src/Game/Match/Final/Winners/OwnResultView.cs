/*
 * Sums up the finished match for the local player on a card at the lower edge: outcome, place,
 * kills and deaths. Add builds it inactive with empty values. ShowResult then ranks the players
 * who have a side, finds the local one among them, fills in the card and shows it last.
 */
using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.Zandrove.Controls;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Relay;

namespace Quorvane.Zandrove.Match;

/// <summary>How the match went for the player: won or lost, and their own place and figures, in the colour of their side.</summary>
public sealed class OwnResultView : View
{
    Image ground = null!;
    Text title = null!;
    Text place = null!;
    Text kills = null!;
    Text deaths = null!;

    public static OwnResultView Add(SceneObject parent)
    {
        const float height = 92, width = 620, figureWidth = 96;
        SceneObject card = parent.AddElement("Own result", Rectangle.At(Corner.Bottom, 0, 24, width, height));
        card.Add(new Mask { Radius = Shapes.PanelRadius });
        Image ground = card.AddImage("Ground", Rectangle.Fill());
        card.AddFacets(width, height, 220);
        SceneObject row = card.AddElement("Row", Rectangle.Fill());
        row.Add(new HorizontalLayout { Padding = new Edges(28, 0, 16, 0), Alignment = Corner.Left, Stretch = false });
        // It grows into what the figures leave: of 620, three figures of 96 and the padding of 28
        // and 16 leave at most 288.
        Text title = row.AddText("Title", Rectangle.Sized(0, 60, grow: 1), "", TextStyles.Display with { Size = 44, LetterSpacing = -0.02f });
        // AddFigure appends to the row as it is called, so the order of these initializers is the
        // order on the screen.
        var view = new OwnResultView
        {
            ground = ground,
            title = title,
            place = AddFigure(static () => LocalizedTerms.Winners.Place),
            kills = AddFigure(static () => LocalizedTerms.Statistics.Kills),
            deaths = AddFigure(static () => LocalizedTerms.Statistics.Deaths),
        };
        card.Add(new OpeningMotion());
        card.Active = false;
        return card.Add(view);

        // Returns only the value's text, which ShowResult writes later; the caption gets its words
        // from the function passed in.
        Text AddFigure(Func<string> caption)
        {
            SceneObject figure = row.AddElement("Figure", Rectangle.Sized(figureWidth, height));
            figure.AddText("Caption", Rectangle.At(Corner.Top, 0, 18, figureWidth, 16), caption,
                TextStyles.Small with { Size = 12 }, Colors.Text.WithAlpha(0.8f), Corner.Center).Overflow = TextOverflow.Dots;
            return figure.AddText("Value", Rectangle.At(Corner.Top, 0, 36, figureWidth, 36), "", TextStyles.HudLarge with { Size = 30 }, null, Corner.Center);
        }
    }

    /// <summary>Needs a room that has its result. Who had no side sees nothing.</summary>
    /// <param name="ranking">Better players are greater.</param>
    public void ShowResult(IComparer<RelayPlayer> ranking)
    {
        RelayRoom room = RelayNetwork.Client.Room!;
        RelayPlayer[] players = room.GetRoster().PlayersWithTeam().SortByRank(ranking);
        // Players without a side aren't in the array, which gives -1 for them; the card then stays
        // as it was.
        int own = Array.FindIndex(players, static player => player.IsLocal);
        if (own < 0)
            return;
        FinalWinTeam result = room.GetFinalResult();
        Team side = players[own].GetTeam();
        ground.Color = side.Colors().Wide;
        // A draw is asked for first, since comparing sides would call it a defeat for at least one
        // of them.
        title.Value = result.IsDraw ? LocalizedTerms.Statistics.Draw : result.Team == side ? LocalizedTerms.Statistics.Win : LocalizedTerms.Statistics.Defeat;
        // Counts who is strictly better instead of using the index, which would set equals apart.
        // With one player ahead of two equal ones, both of these get 1 + 1 and read "2 / 3".
        int better = players.Count(player => ranking.Compare(player, players[own]) > 0);   // equal players share a place
        place.Value = $"{better + 1} / {players.Length}";
        kills.Write(players[own].GetKills());
        deaths.Write(players[own].GetDeaths());
        Show();
    }
}
