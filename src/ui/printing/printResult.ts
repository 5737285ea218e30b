export interface PrintResult {
  readonly success: boolean;
  readonly error?: string;
}

export const failed = (error: string): PrintResult => ({ success: false, error });
