/** An older item may lack its template's id; its own id stands in. */
export const itemTemplateId = (item: { readonly id: string; readonly templateId?: string }): string => item.templateId || item.id;
